import type { JsonActionResult } from '@app/core/data/json-action-result';

/** A file that is already stored, as the list shows it from the start. */
export interface StoredFileEntry {
  name: string;
  /** With its point. */
  extension: string;
}

/** A file on its way to the service. */
export interface UploadFile extends StoredFileEntry {
  uid: string;
  /** In bytes. */
  size: number;
  rawFile?: File;
  /** The content as a `data:` URL; known when a single file has been uploaded. */
  base64?: string;
}

export interface UploadSelection {
  files: UploadFile[];
}

export interface UploadSuccess extends UploadSelection {
  /** Of any type: a refusal of the service comes here too. */
  response: JsonActionResult;
  operation: 'upload';
}

export interface UploadProgress extends UploadSelection {
  percentComplete: number;
}

/** What a screen does at each step of an upload. */
export interface UploaderOptions {
  /** Before the files are taken; false refuses them. */
  select?(event: UploadSelection): boolean | void;
  upload?(event: UploadSelection): void;
  success?(event: UploadSuccess): void;
  /** No answer came. */
  error?(event: UploadSelection): void;
  remove?(event: UploadSelection): void;
}

/** Why a file did not get to the service; each has its text under "validationsMsg". */
export type UploadFailure = 'invalidFileExtension' | 'invalidMaxFileSize' | 'uploadFailed';
