import { Injectable } from '@angular/core';

/** A file that came from the service or was drawn on the page. */
export interface FileToSave {
  fileName: string;
  body?: ArrayBuffer | Blob;
  /** Base64 text, or an image as a data address; used with `saveAsBase64`. */
  base64Data?: string;
  /** The content is an image given as text. */
  saveAsBase64?: boolean;
}

/** Keeps a file for the person. A browser downloads it; the phone app has a service of its own in this one's place. */
@Injectable({ providedIn: 'root' })
export class DownloadService {
  /** Never rejects. */
  async save(file: FileToSave): Promise<void> {
    const url = URL.createObjectURL(contentOf(file));
    const link = document.createElement('a');
    link.href = url;
    link.download = file.fileName;
    link.click();
    // The browser reads the address only after the click has been handled.
    setTimeout(() => URL.revokeObjectURL(url), 10_000);
  }
}

/** A blob keeps its type. */
export const blobOf = (body: FileToSave['body']) => (body instanceof Blob ? body : new Blob([body ?? '']));

function contentOf({ body, base64Data, saveAsBase64 }: FileToSave): Blob {
  if (!saveAsBase64) return blobOf(body);
  const [head, data] = base64Data?.includes(',') ? base64Data.split(',') : ['', base64Data ?? ''];
  const bytes = Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0));
  return new Blob([bytes], { type: /^data:([^;]+)/.exec(head)?.[1] });
}
