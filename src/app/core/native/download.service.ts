import { Injectable } from '@angular/core';

/** A file that came from the service or was drawn on the page. */
export interface FileToSave {
  fileName: string;
  body?: ArrayBuffer | Blob | null;
  /** Base64 text, or an image as a data address; used with `saveAsBase64`. */
  base64Data?: string;
  saveAsBase64?: boolean;
}

/** Keeps a file for the person: a browser downloads it, a phone puts it among the documents. */
@Injectable()
export abstract class DownloadService {
  /** Never rejects. */
  abstract save(file: FileToSave): Promise<void>;
}
