import type { PlaceholderField } from '@app/communication/records/communication-records';
import { Call } from '../framework/call';
import { fullName } from '../people/names';
import { Person } from '../people/records';

/** Somebody without a person record. */
export interface Guest {
  IsGuest: true;
  /** The form submission that they are known from. Without one they can't be written to later or from a list. */
  SubmissionId: number | null;
  FirstName: string;
  LastName: string;
  Mobile: string | null;
  Email: string;
  /** Their answers by placeholder, such as "[FORM_FIELD_3]". */
  Values?: Record<string, string>;
}

export type Addressee = Readonly<Person> | Guest;

/** What messages need to know of forms. */
interface GuestSource {
  /** Nothing for a submission that the caller may not see, unless `wasSeen` says that this was asked when they wrote. */
  find(call: Call, submissionId: number, wasSeen?: boolean): Guest | undefined;
  /** The placeholders of a form's letters; it refuses a form that the caller may not see. */
  placeholders(call: Call, formId: number): PlaceholderField[];
}

/** Until the forms say otherwise, there are no guests. */
export let guestSource: GuestSource = { find: () => undefined, placeholders: () => [] };

export function guestsComeFrom(source: GuestSource): void {
  guestSource = { ...source, find: (...asked) => source.find(...asked) ?? findBookedGuest(...asked) };
}

let findBookedGuest: GuestSource['find'] = () => undefined;

/** A booking knows its guests without a form; their `SubmissionId` is that of their place. */
export function guestsAlsoComeFrom(find: GuestSource['find']): void {
  findBookedGuest = find;
}

export const isGuest = (addressee: Addressee): addressee is Guest => 'IsGuest' in addressee;

export function nameOf({ churchService }: Pick<Call, 'churchService'>, addressee: Addressee): string {
  return isGuest(addressee) ? `${addressee.FirstName} ${addressee.LastName}`.trim() : fullName(addressee.Name, churchService);
}

/** As the send dialogs name a recipient. */
export function recipientId(addressee: Addressee): string {
  return isGuest(addressee) ? `s-${addressee.SubmissionId}` : `m-${addressee.Id}`;
}

/** A list may name somebody twice, as with two follow-ups; they get one message. */
export function eachOnce<One extends Addressee>(addressees: readonly One[]): One[] {
  const keyOf = (one: One) => (isGuest(one) && !one.SubmissionId ? one : recipientId(one));
  return [...new Map(addressees.map((one) => [keyOf(one), one])).values()];
}
