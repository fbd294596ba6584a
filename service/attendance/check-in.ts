import { askedForm } from '../events/neighbours';
import { isOpen } from '../forms/availability';
import { submissions } from '../forms/records';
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

/**
 * Checks somebody in together with the answers that the event asks for. Who is there already needn't answer, but may: the form can
 * be open on two devices.
 */
export function checkInWithForm(
  call: Call,
  sheet: AttendanceSheet,
  who: Attendee,
  entry: SentEntry | null,
): Readonly<Attendance> {
  const form = askedForm(call.store, sheet.occurrence.event.CheckInFormId);
  if (form && !entry && !sheet.of(who) && isOpen(call, form)) throw new Refusal(FORM_IS_MISSING);
  const attendance = sheet.checkIn(who);
  if (form && entry) {
    const { person, firstName: FirstName, familyName: LastName, mobile: Mobile, email: Email } = describer(call)(who);
    const submission = addSubmission(call, form, entry, person, person ? null : { FirstName, LastName, Mobile, Email });
    call.store.save(submissions, { ...submission, AttendanceId: attendance.Id });
  }
  return attendance;
}
