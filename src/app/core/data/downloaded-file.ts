export interface DownloadedFile {
  blob: Blob;
  fileName: string;
  body: ArrayBuffer;
}
