import type { GuestDto } from '@app/attendance/records/booking-request';
import type { FormFieldDto, FormFieldOptionDto, FormSettings } from '@app/forms/records/form-records';
import type { AnswerType } from '@app/forms/records/user-entry';
import type { AddressValue } from '@app/people/address/address-value';
import type { NameFieldValue } from '@app/shared/custom-fields/field-config';
import { personFields } from '../framework/person-fields';
import { kind, Store, Stored } from '../framework/store';
import { dropFiles } from '../shared/attachments';

export interface FormField extends Omit<FormFieldDto, 'Guid'> {
  EntryTypeId: AnswerType;
  FormFieldOptions: (Pick<FormFieldOptionDto, 'Id' | 'Value'> & { DisplayOrder?: number })[];
  ChurchServiceMemberFieldId: number;
}

export interface Form extends Stored, FormSettings {
  ChurchServiceId: number;
  /** Its name in public addresses. */
  ScrambledId: string;
  Language: string;
  BannerId: number | null;
  BannerAltText: string;
  /** In the order in which they show. */
  Fields: FormField[];
  /** The highest id that a field or an option has had. None is given twice, so an old answer never gets a new meaning. */
  LastPartId: number;
  Visits: number;
  CreateDate: string;
}

export interface FileAnswer {
  AttachmentId: number;
  FileName: string;
  Size: number;
  /** Only a signature has one, to be shown as a picture. Other files are fetched by their id, with the right checked. */
  Path?: string;
}

/** A text or a day, a number, the ids of the chosen options, a name, an address or a file. */
export type Answer = string | number | number[] | NameFieldValue | AddressValue | FileAnswer;

/** By the field's id; a field that was left empty has none. */
export type Answers = Record<number, Answer | undefined>;

export interface Submission extends Stored {
  ChurchServiceId: number;
  FormId: number;
  CreateDate: string;
  /** The person that it is linked with. */
  MemberId: number | null;
  /** The person who was known to send it. The limit for each member counts these, whatever is linked later. */
  SenderId: number | null;
  /** Who it is about, where a booking or a check-in names a guest. The answers may not. */
  Guest?: GuestDto | null;
  /** The check-in that it was given at. */
  AttendanceId?: number;
  /** The place that it was given for was cancelled. */
  IsCancelled?: boolean;
  Answers: Answers;
  ElapsedTimeInSec: number;
}

export const forms = kind<Form>('form');
export const submissions = kind<Submission>('formSubmission');
personFields(submissions, { MemberId: 'clear', SenderId: 'clear' });

/** Those that count: whoever cancels a place takes the answers given for it back. */
export function submissionsOf(store: Store, formId: number): Readonly<Submission>[] {
  return storedSubmissions(store, formId).filter((one) => !one.IsCancelled);
}

export function storedSubmissions(store: Store, formId: number): Readonly<Submission>[] {
  return store.naming(submissions, 'FormId', formId);
}

/** With the files that were handed in. */
export function removeSubmissions(store: Store, gone: readonly Readonly<Submission>[]): void {
  for (const { Id } of gone) store.remove(submissions, Id);
  dropFiles(store, gone.flatMap(filesOf));
}

/** The attachments that answers own. */
export function filesOf({ Answers }: Pick<Submission, 'Answers'>): number[] {
  return Object.values(Answers).flatMap((answer) => (answer as FileAnswer).AttachmentId ?? []);
}

type SubmissionHolder = (store: Store) => readonly (number | null | undefined)[];

const holders: SubmissionHolder[] = [];

/** A booking or a check-in may know its guest by a submission alone. Such a kind names the ids, and staff can't delete them. */
export function holdsSubmissions(holder: SubmissionHolder): void {
  holders.push(holder);
}

export function heldSubmissionIds(store: Store): ReadonlySet<unknown> {
  return new Set(holders.flatMap((holder) => holder(store)));
}
