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

/** Keeps the uploaded file for the church that the call is about, and gives its id. */
export const keepUpload = (call: Call, use: keyof typeof accepted = 'file'): number => keep(call, use).Id;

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
    // Visitors can't be told apart, so what they uploaded isn't theirs to fetch by its id.
    const isAllowed = attachment && (call.identity.user ? mayDownload(call, attachment) : isHeld(call, attachment));
    const file = isAllowed && call.store.file(attachment.Path);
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

const FILE_NAMES = /"AttachmentId":\d+|\/api\/files\/[\w./-]+/g;
const filesIn = (text: string): string[] => text.match(FILE_NAMES) ?? [];

/** What was removed since the last look for files that nothing holds any more. */
const removed = new WeakMap<Store, object[]>();

/** The files of records that are gone for good go with them, but for those that another record shows. */
export function dropFiles(store: Store, ...gone: object[]): void {
  const all = removed.get(store) ?? [];
  removed.set(store, all);
  all.push(...gone);
  store.afterCommit(() => removeFilesOf(store));
}

function removeFilesOf(store: Store): void {
  const names = new Set(filesIn(JSON.stringify(removed.get(store) ?? [])));
  removed.delete(store);
  if (names.size === 0) return;
  const held = new Set(store.bodiesWith(['"AttachmentId":', '/api/files/'], attachments).flatMap(filesIn));
  const namesOf = ({ Id, Path }: Readonly<Attachment>) => [`"AttachmentId":${Id}`, Path];
  for (const one of store.all(attachments)) {
    if (!namesOf(one).some((name) => names.has(name))) continue;
    if (namesOf(one).some((name) => held.has(name))) held.add(one.Path);
    else {
      names.add(one.Path);
      store.remove(attachments, one.Id);
    }
  }
  for (const name of names) if (!held.has(name)) store.removeFile(name);
}

function mayDownload(call: Call, attachment: Readonly<Attachment>): boolean {
  if (attachment.AccountId !== call.accountId) return false;
  return attachment.UserId === (call.identity.user?.Id ?? null) || isHeld(call, attachment);
}

function isHeld(call: Call, attachment: Readonly<Attachment>): boolean {
  return attachment.AccountId === call.accountId && holders.some((holds) => holds(call, attachment));
}

function keep(call: Call, use: keyof typeof accepted): Attachment {
  const [file] = call.files;
  if (!file) throw new Refusal(NO_FILE);
  const { endings, size } = accepted[use];
  const ending = /\.([^.]*)$/.exec(file.name)?.[1].toLowerCase() ?? '';
  if (!(endings as readonly string[]).includes(ending)) throw new Refusal(WRONG_TYPE);
  if (file.bytes.length > size) throw new Refusal(TOO_LARGE);
  return call.store.add(attachments, {
    AccountId: call.accountId,
    FileName: file.name.slice(-LONGEST_NAME),
    Path: call.keepFile(file),
    Size: file.bytes.length,
    UserId: call.identity.user?.Id ?? null,
  });
}
