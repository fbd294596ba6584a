import type { AttachmentType } from '@app/core/enums/enums';

/** A stored file as the records that use it name it. */
export interface Attachment {
  AttachmentId?: number | string;
  AttachmentType?: AttachmentType;
  FileName?: string;
  /** Where it can be shown from; a new picture is its own `data:` URL. */
  Path?: string;
  /** In bytes. */
  Size?: number;
  /** The uploader's name for the file. */
  Uid?: string | null;
  /** With its point. */
  extension?: string;
  AltText?: string;
}
