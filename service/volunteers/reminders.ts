import { VolunteerStatus } from '@app/core/enums/enums';
import { addDays } from '@app/events/repeat/day-number';
import { APPENDED_HTML, send, withoutMarkup } from '../communication/send';
import { dayOf, spanOf } from '../events/occurrences';
import { schedules } from '../events/records';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { job } from '../framework/jobs';
import { Reminder, ScheduleRole, scheduleRoles, Volunteer, volunteers } from './records';
import { ensureScheduleRoles } from './roles';
import { isServing, Roster } from './roster';
import { answerLinkHtml, fieldValues, scheduleHtml } from './wording';

const SENDING_TIME = 'T08:00:00';

export function setReminder(call: Call, role: Readonly<ScheduleRole>, Reminder: Reminder): void {
  call.store.save(scheduleRoles, { ...role, Reminder });
  dailyLook.cancel(call.store, ({ ScheduleRoleId }) => ScheduleRoleId === role.Id);
  dailyLook.schedule(call, call.now, { ScheduleRoleId: role.Id });
}

/** Roles that were added later take over the reminder that is the same for all roles of their occurrence. */
export function shareReminders(call: Call, eventId: number): void {
  const { store } = call;
  const shared = store.all(scheduleRoles).filter(({ EventId, Reminder }) => EventId === eventId && Reminder?.ApplyOnAllRoles);
  for (const { ScheduleId, Reminder } of new Map(shared.map((role) => [role.ScheduleId, role])).values()) {
    for (const role of ensureScheduleRoles(store, store.get(schedules, ScheduleId)!)) {
      if (!role.Reminder) setReminder(call, role, Reminder!);
    }
  }
}

/**
 * Looks every morning until the occurrence is over, instead of waiting for one moment: the occurrence may be moved
 * meanwhile, and somebody may be assigned after the reminder's day. Nobody is reminded of a role twice, but
 * whoever was told a time that no longer holds is told the new one, unless it has begun.
 */
const dailyLook = job<{ ScheduleRoleId: number }>('volunteerReminder', (call, data) => {
  const role = call.store.get(scheduleRoles, data.ScheduleRoleId);
  if (!role?.Reminder) return;
  const { Reminder: reminder } = role;
  const roster = new Roster(call.store);
  const { start, end } = spanOf(roster.occurrenceOf(role));
  const now = momentText(call.now);
  if (now >= end) return;

  if (now >= addDays(dayOf(start), -reminder.ReminderDays) + SENDING_TIME) {
    // Whoever has accepted since the reminder counts on the time that it named.
    const isMeant = (one: Readonly<Volunteer>) =>
      reminder.OnlyNotRSVPed && !one.IsReminded ? one.Status === VolunteerStatus.Pending : isServing(one);
    const knows = ({ IsReminded, RemindedOf = start }: Readonly<Volunteer>) =>
      IsReminded && (RemindedOf === start || now >= start);
    const due = roster.inRole(role.Id).filter((one) => !knows(one) && isMeant(one));
    if (due.length) remind(call, roster, reminder, due);
    for (const one of due) call.store.save(volunteers, { ...one, IsReminded: true, RemindedOf: start });
  }
  const nextDay = now < call.today + SENDING_TIME ? call.today : addDays(call.today, 1);
  dailyLook.schedule(call, new Date(nextDay + SENDING_TIME), data);
});

function remind(
  call: Call,
  roster: Roster,
  { Subject, Body, SendEmail, SendPushNotification }: Reminder,
  due: Readonly<Volunteer>[],
): void {
  const byPerson = new Map<unknown, Readonly<Volunteer>>(due.map((one) => [roster.personOf(one), one]));
  const people = due.map((one) => roster.personOf(one));
  const values = (person: unknown) => {
    const one = byPerson.get(person)!;
    // Words that were typed for the earlier time may name it.
    return { ...fieldValues(call, roster, [one]), [APPENDED_HTML]: one.IsReminded ? scheduleHtml(call, roster, [one]) : '' };
  };
  if (SendEmail) {
    const withLink = (person: unknown) => {
      const own = values(person);
      return { ...own, [APPENDED_HTML]: own[APPENDED_HTML] + answerLinkHtml(call, byPerson.get(person)!.LinkKey) };
    };
    send(call, { Kind: 'mail', Subject, Body, IsSystem: true, values: withLink }, people);
  }
  if (SendPushNotification) {
    send(
      call,
      { Kind: 'notification', Subject, Body: withoutMarkup(Body), Link: '/member-volunteers', IsSystem: true, values },
      people,
    );
  }
}
