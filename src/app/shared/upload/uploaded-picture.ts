/** What the service answers for a picture that a text or page shows by its address. */
export interface UploadedPicture {
  AttachmentId: number;
  Path: string;
}
