import { randomInt } from 'node:crypto';
import { Constants } from '@app/core/constants/constants';
import { Download, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { download, Method, postLarge, Right } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Store, Stored } from '../framework/store';
import { Text } from '../framework/text';

/** An uploaded file, named by the records that use it. */
export interface Attachment extends Stored {
  AccountId: number;
  FileName: string;
  Path: string;
  Size: number;
  /** The uploading user; none for a visitor. */
  UserId: number | null;
  /** What a visitor is given in place of the id, and nobody could guess. It is gone once a record has the file. */
  Ticket?: number;
}

export const attachments = kind<Attachment>('attachment');

const { Extensions, FileSize } = Constants;

const LONGEST_NAME = 250;

const NO_FILE: Text = { en: 'No file was sent.', ar: 'لم يتم إرسال أي ملف.' };
const WRONG_TYPE: Text = { en: 'Files of this type are not accepted.', ar: 'هذا النوع من الملفات غير مقبول.' };
const TOO_LARGE: Text = { en: 'The file is too large.', ar: 'حجم الملف كبير جدًا.' };
const NOT_FOUND: Text = { en: 'This file was not found.', ar: 'لم يتم العثور على هذا الملف.' };

const FILE_ENDINGS = Extensions.attachments.map((ending) => ending.slice(1));

/** What a field of a record or a message accepts, and what a text or a header shows as a picture. */
const accepted = {
  file: { endings: FILE_ENDINGS, size: FileSize.fiveMB },
  mailFile: { endings: FILE_ENDINGS, size: FileSize.twentyMB },
  notificationFile: { endings: FILE_ENDINGS, size: FileSize.twoMB },
  // What a browser records in a format without a usual ending has none.
  recording: { endings: ['', 'wav', 'weba', 'mp3', 'oga', 'm4a'], size: FileSize.twentyMB },
  picture: { endings: Extensions.images, size: FileSize.threeMB },
} satisfies Record<string, { endings: readonly string[]; size: number }>;

/** Keeps the uploaded file for the church that the call is about, and gives the number by which a record can take it. */
export function keepUpload(call: Call, use: keyof typeof accepted = 'file'): number {
  const { Ticket, Id } = keep(call, use);
  return Ticket ?? Id;
}

export const uploadFile = (right: Right, use: keyof typeof accepted = 'file') =>
  postFile(use, right, (call) => keepUpload(call, use));

/** Keeps the uploaded picture and answers where it is, too, so that a text can show it. */
export const uploadPicture = (right: Right) =>
  postFile('picture', right, (call) => {
    const { Id, Path } = keep(call, 'picture');
    return { AttachmentId: Id, Path };
  });

/** Keeps the uploaded picture and answers its address alone. */
export const uploadPictureForPrint = (right: Right) => postFile('picture', right, (call) => keep(call, 'picture').Path);

/** A method that takes one file of this use. */
export function postFile(use: keyof typeof accepted, right: Right, run: Method['run']): Method {
  return postLarge(accepted[use].size / 2 ** 20, right, run);
}

/** Whether one of the records that the caller may see holds the attachment. */
type Holder = (call: Call, attachment: Readonly<Attachment>) => boolean;

const holders: Holder[] = [];

/** A file goes to whoever may see the record that holds it. Each kind of record with attachments says so in one line. */
export function holdsAttachments(holder: Holder): void {
  holders.push(holder);
}

export const downloadFile = (right: Right) =>
  download(right, (call) => {
    const { AttachmentId, Path } = call.read(is.record({ AttachmentId: is.id, Path: is.text() }));
    const attachment = call.store.find(attachments, (one) => one.Id === AttachmentId || one.Path === Path);
    const file = attachment && mayDownload(call, attachment) && call.store.file(attachment.Path);
    if (!file) throw new Refusal(NOT_FOUND);
    return new Download(file.name, file.type, file.bytes);
  });

/**
 * The attachment that a sent record names. Only one that the sender uploaded or may download already counts:
 * otherwise anybody could read a file by putting its id into a record of their own.
 */
export function sentAttachment(call: Call, id: number | null | undefined): Readonly<Attachment> | undefined {
  const attachment = call.store.get(attachments, id);
  return attachment && mayDownload(call, attachment) ? attachment : undefined;
}

/** Where the uploaded file is that a sent record names. */
export function uploadedPath(call: Call, id: number | null | undefined): string | undefined {
  return sentAttachment(call, id)?.Path;
}

/**
 * The file that a new answer or field takes over, for itself alone: a visitor's upload can be taken once, and of what another
 * record shows, such as the profile that a form is filled in from, it is a copy.
 */
export function takeUpload(call: Call, id: number | null | undefined): Readonly<Attachment> | undefined {
  const { store, identity, accountId } = call;
  if (identity.user) {
    const upload = sentAttachment(call, id);
    const shown = upload && isHeld(call, upload) && store.file(upload.Path);
    return shown ? store.add(attachments, { ...upload, Path: call.keepFile(shown), UserId: identity.user.Id }) : upload;
  }
  const [upload] = id ? store.naming(attachments, 'Ticket', id) : [];
  if (upload?.AccountId !== accountId) return undefined;
  store.save(attachments, { ...upload, Ticket: undefined });
  return upload;
}

const FILE_NAMES = /"AttachmentId":\d+|\/api\/files\/[\w./-]+/g;
const filesIn = (text: string): string[] => text.match(FILE_NAMES) ?? [];

/** A file by its attachment's id or, where it has none, by its path. */
type FileName = number | string | null | undefined;

/** What was removed since the last look for files that nothing holds any more. */
const removed = new WeakMap<Store, Set<FileName>>();

/** The files that a record owned go with it, but for those that another record shows. */
export function dropFiles(store: Store, files: readonly FileName[]): void {
  const all = removed.get(store) ?? new Set();
  removed.set(store, all);
  for (const file of files) all.add(file);
  store.afterCommit(() => removeFilesOf(store));
}

function removeFilesOf(store: Store): void {
  const names = [...(removed.get(store) ?? [])].filter(Boolean);
  removed.delete(store);
  if (names.length === 0) return;
  const held = new Set(store.bodiesWith(['"AttachmentId":', '/api/files/'], attachments).flatMap(filesIn));
  for (const name of names) {
    const attachment = typeof name === 'number' ? store.get(attachments, name) : undefined;
    const path = attachment?.Path ?? String(name);
    if (held.has(path) || held.has(`"AttachmentId":${name}`)) continue;
    if (attachment) store.remove(attachments, attachment.Id);
    store.removeFile(path);
  }
}

function mayDownload(call: Call, attachment: Readonly<Attachment>): boolean {
  if (attachment.AccountId !== call.accountId) return false;
  const { user } = call.identity;
  return (!!user && attachment.UserId === user.Id) || isHeld(call, attachment);
}

function isHeld(call: Call, attachment: Readonly<Attachment>): boolean {
  return holders.some((holds) => holds(call, attachment));
}

function keep(call: Call, use: keyof typeof accepted): Attachment {
  const [file] = call.files;
  if (!file) throw new Refusal(NO_FILE);
  const { endings, size } = accepted[use];
  const ending = /\.([^.]*)$/.exec(file.name)?.[1].toLowerCase() ?? '';
  if (!(endings as readonly string[]).includes(ending)) throw new Refusal(WRONG_TYPE);
  if (file.bytes.length > size) throw new Refusal(TOO_LARGE);
  const { user } = call.identity;
  return call.store.add(attachments, {
    AccountId: call.accountId,
    FileName: file.name.slice(-LONGEST_NAME),
    Path: call.keepFile(file),
    Size: file.bytes.length,
    UserId: user?.Id ?? null,
    ...(!user && { Ticket: randomInt(2 ** 47, 2 ** 48 - 1) }),
  });
}
