import { Constants } from '@app/core/constants/constants';
import type {
  EmailScheduleVolunteersDto,
  EmailScheduleVolunteersInitDto,
  EmailVolunteersDto,
  EventInstancesDto,
} from '@app/volunteers/records/volunteer-records';
import { addressBook, APPENDED_HTML, send } from '../communication/send';
import { Occurrence } from '../events/occurrences';
import { findEvent, findSchedule, staffSees } from '../events/scope';
import { newScrambledId } from '../events/scrambled-id';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, post, Right } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { occurrencesAfter } from './dates';
import { mailedRequests, Volunteer } from './records';
import { rolesOfEvent } from './roles';
import { isServing, Roster } from './roster';
import { coordinator } from './scope';
import { answerLinkHtml, checkWords, fieldValues, scheduleHtml, templateFields } from './wording';

const { Constructs, Permissions } = Constants.Security;

const SUBJECT: Text = { en: 'Your volunteer schedule for [EVENT_NAME]', ar: 'جدول تطوعك في [EVENT_NAME]' };
const GREETING: Text = { en: 'Dear [FIRST_NAME],', ar: 'مرحبًا [FIRST_NAME]،' };
const REQUEST: Text = {
  en: 'Thank you for serving at [CHURCH_NAME]. We would be glad of your help on these dates:',
  ar: 'شكرًا لخدمتك في [CHURCH_NAME]. يسعدنا أن تساعدنا في هذه المواعيد:',
};
const NOBODY: Text = {
  en: 'There are no volunteers to email in this choice.',
  ar: 'لا يوجد في هذا الاختيار متطوعون يمكن مراسلتهم.',
};
const NO_ADDRESS: Text = {
  en: 'None of these volunteers has an email address that may be written to.',
  ar: 'ليس لأي من هؤلاء المتطوعين بريد إلكتروني يمكن مراسلته.',
};
const SENT: Text = { en: 'The email was sent. Recipients: {count}.', ar: 'تم إرسال البريد الإلكتروني. عدد المستلمين: {count}.' };
const PARTLY_SENT: Text = {
  en: 'The email was sent to {count} of {total} volunteers. The others have no email address that you may write to.',
  ar: 'تم إرسال البريد الإلكتروني إلى {count} من {total} من المتطوعين. ليس للآخرين بريد إلكتروني يمكنك مراسلته.',
};

const INSTANCES_AT_ONCE = 10;

const words = { Subject: is.text(), Body: is.html };
const sentScheduleMail = is.record({
  ...words,
  EventId: is.id,
  ScheduleIds: is.list(is.id),
  EventRoleIds: is.list(is.id),
} satisfies is.FieldsOf<EmailScheduleVolunteersDto, 'Attachments' | 'onlyCurrentSchedule'>);
const sentMail = is.record({
  ...words,
  ScheduleId: is.id,
  SendToAll: is.flag,
  VolunteerIds: is.list(is.id),
} satisfies is.FieldsOf<EmailVolunteersDto, 'Attachments'>);

const mailsPeople: Right = (call) => coordinator(call) && call.may(Constructs.Members, Permissions.Email);

export const volunteerEmailController: Controller = {
  GetEmailVolunteerTemplateFields: get(mailsPeople, templateFields),

  InitEmailScheduleVolunteers: get(coordinator, (call): EmailScheduleVolunteersInitDto => {
    const occurrence = findSchedule(call, call.read(is.record({ scheduleId: is.id })).scheduleId, staffSees);
    const { event, StartsOn } = occurrence;
    return {
      EmailVolunteerEventInstances: firstInstances([occurrence, ...occurrencesAfter(call.store, event, StartsOn)]),
      EventVolunteerRoles: rolesOfEvent(call.store, event.Id).map(({ Id, Name }) => ({ Id, Name })),
      Fields: templateFields(call),
      Subject: call.say(SUBJECT),
      Body: `<p>${call.say(GREETING)}</p><p>${call.say(REQUEST)}</p>`,
    };
  }),

  GetEventInstances: get(coordinator, (call) => {
    const { EventId, ScheduleDate } = call.read(is.record({ EventId: is.id, ScheduleDate: is.dateTime }));
    const event = findEvent(call, EventId, staffSees);
    return firstInstances(ScheduleDate ? occurrencesAfter(call.store, event, ScheduleDate) : []);
  }),

  EmailScheduleVolunteers: post(coordinator, (call) => {
    const sent = call.read(sentScheduleMail);
    const event = findEvent(call, sent.EventId, staffSees);
    const roster = new Roster(call.store);
    const chosen = roster.all.filter(
      (one) =>
        one.EventId === event.Id &&
        sent.ScheduleIds.includes(one.ScheduleId) &&
        sent.EventRoleIds.includes(roster.roleOf(one.ScheduleRoleId).Id),
    );
    return mail(call, roster, sent, chosen);
  }),

  EmailVolunteers: post(mailsPeople, (call) => {
    const sent = call.read(sentMail);
    const { schedule } = findSchedule(call, sent.ScheduleId, staffSees);
    const roster = new Roster(call.store);
    const present = roster.all.filter(({ ScheduleId }) => ScheduleId === schedule.Id);
    // The screen lists a person once, by their first role; the mail speaks of all that they have.
    const named = new Set(present.filter(({ Id }) => sent.VolunteerIds.includes(Id)).map(({ MemberId }) => MemberId));
    return mail(
      call,
      roster,
      sent,
      present.filter(({ MemberId }) => sent.SendToAll || named.has(MemberId)),
    );
  }),
};

function firstInstances(occurrences: Occurrence[]): EventInstancesDto {
  return {
    Instances: occurrences
      .slice(0, INSTANCES_AT_ONCE)
      .map(({ schedule, StartsOn }) => ({ ScheduleId: schedule?.Id ?? 0, Date: StartsOn })),
    HasNext: occurrences.length > INSTANCES_AT_ONCE,
  };
}

/** One mail for each person, which ends with their own dates and a link that answers for those alone. */
function mail(
  call: Call,
  roster: Roster,
  { Subject, Body }: { Subject: string; Body: string },
  chosen: Readonly<Volunteer>[],
): Success {
  const { store } = call;
  checkWords({ Subject, Body });
  const byPerson = Map.groupBy(roster.inOrder(chosen.filter(isServing)), (one) => roster.personOf(one));
  if (!byPerson.size) throw new Refusal(NOBODY);
  const inReach = [...byPerson.keys()].filter(({ Id, IsArchived }) => !IsArchived && call.findPerson(Id));
  const reached = inReach.filter(addressBook(store, 'mail'));
  if (!reached.length) throw new Refusal(NO_ADDRESS);

  const MailKey = newScrambledId();
  const values = new Map<unknown, Record<string, string>>();
  for (const person of reached) {
    const own = byPerson.get(person)!;
    const { ChurchServiceId, EventId, MemberId } = own[0];
    const PersonKey = newScrambledId();
    store.add(mailedRequests, { ChurchServiceId, EventId, MemberId, MailKey, PersonKey, VolunteerIds: own.map(({ Id }) => Id) });
    const ending = scheduleHtml(call, roster, own) + answerLinkHtml(call, MailKey, PersonKey);
    values.set(person, { ...fieldValues(call, roster, own), [APPENDED_HTML]: ending });
  }
  send(call, { Kind: 'mail', Subject, Body, values: (person) => values.get(person)! }, inReach);

  const counts = { count: reached.length, total: byPerson.size };
  return new Success(null, { message: counts.count < counts.total ? PARTLY_SENT : SENT, values: counts });
}
