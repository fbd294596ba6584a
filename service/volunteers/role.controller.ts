import {
  type EventVolunteerRoleDto,
  type EventVolunteerRolesDto,
  MOST_NEEDED,
  MOST_REMINDER_DAYS,
  type ReminderSettingDto,
  SetupRoleDto,
} from '@app/volunteers/records/volunteer-records';
import { schedules } from '../events/records';
import { findEvent, staffEdits } from '../events/scope';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { fullName } from '../people/names';
import { people } from '../people/records';
import { currentPeople } from '../people/scope';
import { eventRoles, scheduleRoles } from './records';
import { setReminder, shareReminders } from './reminders';
import { ensureScheduleRoles, removeRole, rolesOfEvent } from './roles';
import { coordinator, findRoleToEdit } from './scope';
import { checkWords, templateFields } from './wording';

const NO_NAME: Text = { en: 'Please give every role a name.', ar: 'من فضلك اكتب اسمًا لكل دور.' };
const ROLE_GONE: Text = {
  en: 'One of these roles was removed meanwhile. Please open the volunteers again.',
  ar: 'تمت إزالة أحد هذه الأدوار في هذه الأثناء. من فضلك افتح المتطوعين من جديد.',
};
const NO_CHANNEL: Text = { en: 'Please choose how the reminder is sent.', ar: 'من فضلك اختر طريقة إرسال التذكير.' };
const REMINDER_SAVED: Text = { en: 'The reminder was saved.', ar: 'تم حفظ التذكير.' };

const MOST_ROLES = 200;
const byLetters = new Intl.Collator();

const sentSetup = is.record({
  EventId: is.id,
  Roles: is.list(is.record({ Id: is.id, Name: is.text(100), Count: is.integer(0, MOST_NEEDED), LeaderId: is.id }), MOST_ROLES),
  DeletedRoles: is.list(is.id),
} satisfies is.FieldsOf<SetupRoleDto>);

const sentReminder = is.record({
  ScheduleEventVolunteerRoleId: is.id,
  ApplyOnAllRoles: is.flag,
  OnlyNotRSVPed: is.flag,
  Templates: is.list(
    is.record({
      Subject: is.text(),
      Body: is.html,
      ReminderDays: is.integer(1, MOST_REMINDER_DAYS),
      SendEmail: is.flag,
      SendPushNotification: is.flag,
    }),
    1,
  ),
} satisfies is.FieldsOf<ReminderSettingDto>);

export const volunteerRoleController: Controller = {
  GetEventVolunteerRoles: get(coordinator, (call): EventVolunteerRolesDto => {
    const event = findEvent(call, call.read(is.record({ eventId: is.id })).eventId, staffEdits);
    const Roles = roleRows(call, event.Id);
    // Who leads a role already stays in the list, also when archived or outside the caller's groups.
    const leaders = Roles.flatMap(({ LeaderId }) => call.store.get(people, LeaderId) ?? []);
    const Members = [...new Set([...currentPeople(call.store, call.access!), ...leaders])]
      .map(({ Id, Name }) => ({ Key: Id, Value: fullName(Name, call.churchService) }))
      .sort((a, b) => byLetters.compare(a.Value, b.Value));
    return { Roles, Members };
  }),

  SetupEventVolunteerRole: post(coordinator, (call): EventVolunteerRoleDto[] => {
    const { store } = call;
    const sent = call.read(sentSetup);
    const { Id: EventId, ChurchServiceId } = findEvent(call, sent.EventId, staffEdits);
    if (!sent.Roles.length || sent.Roles.some(({ Name }) => !Name)) throw new Refusal(NO_NAME);
    for (const { Id } of rolesOfEvent(store, EventId)) if (sent.DeletedRoles.includes(Id)) removeRole(store, Id);

    const kept = rolesOfEvent(store, EventId);
    const unlisted = new Set(kept.filter((role) => !sent.Roles.some(({ Id }) => Id === role.Id)));
    sent.Roles.forEach(({ Id, Name, Count, LeaderId }, index) => {
      // A save that is sent again after a lost answer still calls its roles new; they are known by their names.
      const stored = Id > 0 ? kept.find((role) => role.Id === Id) : [...unlisted].find((role) => role.Name === Name);
      if (stored) unlisted.delete(stored);
      if (Id > 0 && !stored) throw new Refusal(ROLE_GONE);
      if (LeaderId && LeaderId !== stored?.LeaderId) call.person(LeaderId);
      const role = { ChurchServiceId, EventId, Name, Count, LeaderId: LeaderId || null, Order: index + 1 };
      if (stored) store.save(eventRoles, { ...role, Id: stored.Id });
      else store.add(eventRoles, role);
    });
    // What somebody else added meanwhile stays, behind the rest.
    [...unlisted].forEach((role, index) => store.save(eventRoles, { ...role, Order: sent.Roles.length + index + 1 }));
    shareReminders(call, EventId);
    return roleRows(call, EventId);
  }),

  GetReminderTemplateFields: get(coordinator, templateFields),

  GetReminder: get(coordinator, (call): ReminderSettingDto => {
    const { scheduleVolunteerRoleId } = call.read(is.record({ scheduleVolunteerRoleId: is.id }));
    const { Id, Reminder } = findRoleToEdit(call, scheduleVolunteerRoleId);
    if (!Reminder) return { ScheduleEventVolunteerRoleId: Id, Templates: [], ApplyOnAllRoles: false, OnlyNotRSVPed: false };
    const { ApplyOnAllRoles, OnlyNotRSVPed, ...template } = Reminder;
    return { ScheduleEventVolunteerRoleId: Id, Templates: [{ Id, ...template }], ApplyOnAllRoles, OnlyNotRSVPed };
  }),

  SaveReminder: post(coordinator, (call) => {
    const { store } = call;
    const {
      ScheduleEventVolunteerRoleId,
      Templates: [template],
      ...choices
    } = call.read(sentReminder);
    const role = findRoleToEdit(call, ScheduleEventVolunteerRoleId);
    if (!template?.SendEmail && !template?.SendPushNotification) throw new Refusal(NO_CHANNEL);
    checkWords(template);
    for (const one of ensureScheduleRoles(store, store.get(schedules, role.ScheduleId)!)) {
      if (choices.ApplyOnAllRoles || one.Id === role.Id) setReminder(call, one, { ...template, ...choices });
      // The others keep their reminder, but it is no longer the same for all.
      else if (one.Reminder) store.save(scheduleRoles, { ...one, Reminder: { ...one.Reminder, ApplyOnAllRoles: false } });
    }
    return new Success(null, { message: REMINDER_SAVED });
  }),
};

function roleRows({ store }: Call, eventId: number): EventVolunteerRoleDto[] {
  return rolesOfEvent(store, eventId).map(({ Id, Name, Count, LeaderId, Order }) => ({
    Id,
    Name,
    Count,
    LeaderId: LeaderId ?? 0,
    Order,
  }));
}
