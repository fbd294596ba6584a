/*
 * Stores new and corrected submissions and tells those concerned about new ones. A new entry is
 * checked, stored, then confirmed by mail to the one who answered if the form wants that, and
 * announced to the form's recipients among the staff. A correction replaces the answers alone and
 * sends nothing. Both check the answers as a call in the form's own church service, whichever one
 * the request named.
 */
import { NotificationSettingType } from '@app/admin/records/notification-settings';
import type { GuestDto } from '@app/attendance/records/booking-request';
import { FormFields } from '@app/core/constants/fields';
import { accessTo } from '../account/access';
import { users } from '../account/records';
import { wantsPush } from '../admin/notification-settings';
import { nameOf } from '../communication/addressees';
import { send } from '../communication/send';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { Text } from '../framework/text';
import { people, Person } from '../people/records';
import { guestOf } from './answers';
import { confirmationText } from './confirmation-text';
import { Form, forms, Submission, submissions } from './records';
import { mayReadAnswers } from './rights';
import { checkedAnswers, SentEntry } from './sent-entry';

/**
 * The placeholders must match those in `texts` letter for letter, or they stay in the message
 * unfilled.
 */
const FORM_NAME = '[FORM_NAME]';
const SENDER = '[SENDER]';
const SECONDS_OF_A_DAY = 86_400;

const texts = {
  noticeTitle: { en: 'New submission: [FORM_NAME]', ar: 'رد جديد: [FORM_NAME]' },
  notice: { en: '[SENDER] has submitted the form "[FORM_NAME]".', ar: 'وصل رد من [SENDER] على استمارة "[FORM_NAME]".' },
  somebody: { en: 'Somebody', ar: 'أحد الأشخاص' },
} satisfies Record<string, Text>;

/**
 * Checks an entry against the form's fields and stores it, linked with the person who answers when that is known. Whether
 * the form is open to them is for the caller to ask (`formStatus`), as is whether the caller may act for the person.
 */
export function addSubmission(
  anyCall: Call,
  form: Readonly<Form>,
  entry: SentEntry,
  person?: Readonly<Person>,
  Guest?: GuestDto | null,
): Readonly<Submission> {
  // From here on, records, rights and settings are those of the form's church service, so the code
  // below must use `call`, not `anyCall`.
  const call = anyCall.inChurchService(form.ChurchServiceId);
  // Both ids start with the same person; a later link moves only `MemberId`. The time comes from
  // the client and is brought into a day's range: -5 becomes 0, 12.7 becomes 12 and 100000 becomes
  // 86400.
  const submission = call.store.add(submissions, {
    ChurchServiceId: form.ChurchServiceId,
    FormId: form.Id,
    CreateDate: momentText(call.now),
    MemberId: person?.Id ?? null,
    SenderId: person?.Id ?? null,
    Guest,
    Answers: checkedAnswers(call, form, entry),
    ElapsedTimeInSec: Math.min(Math.max(Math.floor(entry.ElapsedTimeInSec), 0), SECONDS_OF_A_DAY),
  });
  if (form.AllowSendConfirmationEmail) confirm(call, form, submission, person);
  notifyStaff(call, form, submission, person);
  return submission;
}

/** Puts corrected answers in the place of the stored ones. */
export function updateSubmission(call: Call, submission: Readonly<Submission>, entry: SentEntry): Readonly<Submission> {
  const form = call.store.get(forms, submission.FormId)!;
  // The stored answers go along, so that the check can take them into account.
  const Answers = checkedAnswers(call.inChurchService(form.ChurchServiceId), form, entry, submission.Answers);
  const corrected = { ...submission, Answers };
  call.store.save(submissions, corrected);
  return corrected;
}

/** It goes to the address that was typed, else to the profile's. */
function confirm(call: Call, form: Readonly<Form>, submission: Readonly<Submission>, person?: Readonly<Person>): void {
  const guest = guestOf(form, submission);
  // The profile's person is addressed when no address was typed or the typed one is the same. Any
  // other typed address wins, even for a known person, and the mail then goes to the guest.
  const addressee = person && (!guest.Email || guest.Email === person.Email) ? person : guest;
  if (!addressee.Email) return;
  // A name left empty in the form falls back to the profile's; `||` is needed there, as an empty
  // text would pass `??`.
  const values = () => ({
    [FORM_NAME]: form.Name,
    [FormFields.firstName]: guest.FirstName || (person?.Name.FirstName ?? ''),
    [FormFields.lastName]: guest.LastName || (person?.Name.SecondName ?? ''),
  });
  const mail = {
    Subject: form.Name,
    Body: confirmationText(call, form.ConfirmationEmail),
    IsSystem: true,
    IsRequested: true,
    values,
  };
  send(call, { Kind: 'mail', ...mail }, [addressee]);
}

function notifyStaff(call: Call, form: Readonly<Form>, submission: Readonly<Submission>, person?: Readonly<Person>): void {
  // Recipients whose user is gone drop out through the empty list. The right is worked out for
  // each recipient, not for the caller, who may be a visitor.
  const { store, churchService } = call;
  // Whoever has lost the right since the form was saved hears no more of it.
  const staff = form.FormNotificationRecipients.flatMap((id) => store.get(users, id) ?? []).filter((user) =>
    mayReadAnswers(accessTo(store, user, churchService, false)),
  );
  const peopleOf = (chosen: typeof staff) => chosen.flatMap((user) => store.get(people, user.MemberId) ?? []);
  const pushed = staff.filter(({ Id }) => wantsPush(store, Id, churchService, NotificationSettingType.FormSubmission));
  if (staff.length === 0) return;
  const sender = nameOf(call, person ?? guestOf(form, submission)) || call.say(texts.somebody);
  // The title is filled in here, while the body keeps its placeholders for `values`. The function
  // as replacement keeps a form name with "$&" as it is; a plain text would have that read as a
  // pattern.
  const notice = {
    Subject: call.say(texts.noticeTitle).replace(FORM_NAME, () => form.Name),
    Body: call.say(texts.notice),
    IsSystem: true,
    values: () => ({ [FORM_NAME]: form.Name, [SENDER]: sender }),
  };
  // The mail needs the origin in front, as it is opened outside the app; the notification takes
  // the bare path.
  const page = `/${form.ChurchServiceId}/FormsList/${form.Id}`;
  if (form.IsNotifyByEmailEnabled) send(call, { Kind: 'mail', ...notice, Link: call.origin + page }, peopleOf(staff));
  if (form.IsNotifyByPushNotificationEnabled && pushed.length)
    send(call, { Kind: 'notification', ...notice, Link: page }, peopleOf(pushed));
}
