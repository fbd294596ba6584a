import { askedForm } from '../events/neighbours';
import { isOpen } from '../forms/availability';
import { SentEntry } from '../forms/sent-entry';
import { addSubmission } from '../forms/submit';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { AttendanceSheet } from './recording';
import { Attendance, Attendee } from './records';
import { describer } from './rows';

export const NOT_ON_LIST: Text = { en: 'This person is not on the list of this event.', ar: 'هذا الشخص ليس في قائمة هذا الحدث.' };
const FORM_IS_MISSING: Text = { en: 'The check-in form has to be filled in first.', ar: 'يجب ملء استمارة الحضور أولًا.' };

/** Checks somebody in together with the answers that the event asks for. Who is there already answers nothing again. */
export function checkInWithForm(
  call: Call,
  sheet: AttendanceSheet,
  who: Attendee,
  entry: SentEntry | null,
): Readonly<Attendance> {
  const form = askedForm(call.store, sheet.occurrence.event.CheckInFormId);
  if (form && !sheet.of(who) && (entry || isOpen(call, form))) {
    if (!entry) throw new Refusal(FORM_IS_MISSING);
    const { person, firstName: FirstName, familyName: LastName, mobile: Mobile, email: Email } = describer(call)(who);
    addSubmission(call, form, entry, person, person ? null : { FirstName, LastName, Mobile, Email });
  }
  return sheet.checkIn(who);
}
