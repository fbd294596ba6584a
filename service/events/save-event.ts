import { isDeepStrictEqual } from 'node:util';
import { AttendeeType, FrequencyType } from '@app/core/enums/enums';
import { accessTo } from '../account/access';
import { users } from '../account/records';
import { Call } from '../framework/call';
import { Store } from '../framework/store';
import { fieldConfigurations } from '../people/member-fields';
import { groups, people } from '../people/records';
import { calendarChoices, groupChoices } from './choices';
import { mostSeatsTaken } from './event-form';
import { formsOf, takenSeats } from './neighbours';
import { addEvent } from './new-event';
import { byRule, dayOf, ensureStored, Occurrence, schedulesOf } from './occurrences';
import { calendars, ChurchEvent, churchEvents, OccurrenceSettings, Repeat, RepeatPattern, schedules } from './records';
import { refuse } from './refusals';
import { hasDependents, removeSchedule } from './remove';
import { firstDayOf } from './repeat';
import { isGroupLeader } from './scope';
import { SentEvent } from './sent-event';
import { sentDonation, sentPayment } from './sent-payment';
import { PartIds, sentSettings } from './sent-settings';

export function createEvent(call: Call, sent: SentEvent): ChurchEvent {
  const parts = sentParts(call, sent);
  if (isGroupLeader(call) && parts.AttendeeType !== AttendeeType.Groups) refuse('noGroups');
  const event = addEvent(call.store, {
    ...parts,
    ChurchServiceId: call.churchService.Id,
    CreatedById: call.user.MemberId,
    Repeat: sent.IsRecurrence ? sentRepeat(sent, dayOf(parts.StartsOn)) : null,
    SeatsType: sent.SeatsType,
    IsBookingPerSchedules: sent.IsBookingEnabled && sent.IsRecurrence,
  });
  saveLimitDays(call, event, sent);
  return event;
}

/** Whether it takes registrations, and how seats are counted, stay as the event was made. */
export function updateEvent(call: Call, stored: Readonly<ChurchEvent>, sent: SentEvent): void {
  const { store } = call;
  const parts = sentParts(call, sent, stored);
  checkSeats(parts.MaxSeats, mostSeatsTaken(store, stored));
  const repeat = changedRepeat(store, stored, sent, dayOf(parts.StartsOn));
  const event = { ...stored, ...parts, Repeat: repeat, IsBookingPerSchedules: stored.IsBookingPerSchedules && repeat !== null };
  saveWithOccurrences(store, event);
  saveLimitDays(call, event, sent);
}

/** Keeps only what differs from the event, so that the occurrence still follows its event in everything else. */
export function updateOccurrence(call: Call, occurrence: Occurrence, sent: SentEvent): void {
  const { store } = call;
  const { event, day } = occurrence;
  const { schedule } = ensureStored(store, occurrence);
  const partIds = new PartIds(event.LastPartId);
  const settings = sentSettings(call, sent, event, partIds, occurrence);
  checkSeats(settings.MaxSeats, takenSeats(store, schedule));
  if (!event.Repeat) return saveWithOccurrences(store, { ...event, ...settings, LastPartId: partIds.last });

  const usual = byRule(event, day);
  const differs = (name: string) =>
    !isDeepStrictEqual(settings[name as keyof OccurrenceSettings], usual[name as keyof OccurrenceSettings]);
  const changes = Object.fromEntries(Object.entries(settings).filter(([name]) => differs(name)));
  // Start and end go together: a later change of the event must not put one behind the other.
  const times = differs('StartsOn') || differs('EndsOn') ? { StartsOn: settings.StartsOn, EndsOn: settings.EndsOn } : {};
  store.save(schedules, { ...schedule, Changes: { ...changes, ...times } });
  store.save(churchEvents, { ...event, LastPartId: partIds.last });
}

function sentParts(call: Call, sent: SentEvent, stored?: Readonly<ChurchEvent>) {
  if (!calendarChoices(call).some(({ Id }) => Id === sent.CalendarId)) refuse('noCalendar');
  if (sent.Location && (Math.abs(sent.Location.Latitude) > 90 || Math.abs(sent.Location.Longitude) > 180)) refuse('badPlace');
  const kind = { IsAllDay: sent.IsAllDayEvent, IsBookingEnabled: (stored ?? sent).IsBookingEnabled };
  const partIds = new PartIds(stored?.LastPartId ?? 0);
  return {
    ...kind,
    ...sentSettings(call, sent, kind, partIds, stored),
    ...sentAttendance(call, sent, stored),
    CalendarId: sent.CalendarId,
    Location: sent.Location,
    ManagerIds: sentManagerIds(call, sent, stored),
    Payment: kind.IsBookingEnabled ? sentPayment(call, sent, partIds, stored) : null,
    Donation: kind.IsBookingEnabled ? sentDonation(call, sent) : null,
    LastPartId: partIds.last,
  };
}

/**
 * Who attends is fixed for a repeating event, and a group leader never changes it. They choose among their own groups;
 * the event's other groups stay.
 */
function sentAttendance(call: Call, sent: SentEvent, stored?: Readonly<ChurchEvent>) {
  const type = stored && (stored.Repeat || isGroupLeader(call)) ? stored.AttendeeType : sent.AttendeeType;
  const offered = groupChoices(call).map(({ Key }) => Key);
  const unseen = (stored?.GroupIds ?? []).filter((id) => !offered.includes(id) && call.store.get(groups, id));
  const formIds = [0, ...formsOf(call.store, call.churchService.Id).map(({ Key }) => Key)];
  const chosen = sent.SelectedGroups.filter((id) => !unseen.includes(id)).map((id) => among(offered, id));
  const GroupIds = type === AttendeeType.Groups ? [...new Set([...unseen, ...chosen])] : [];
  if (type === AttendeeType.Groups && !GroupIds.length) refuse('noGroups');
  if (type === AttendeeType.FormSubmissions && !sent.FormId && !stored?.Repeat) refuse('noForm');
  const takesAttendance = type !== AttendeeType.NoAttendee;
  return {
    AttendeeType: type,
    GroupIds,
    Privacy: sent.Privacy,
    FormId: among(formIds, sent.FormId),
    CheckInFormId: among(formIds, sent.CheckInFormId),
    IsCheckOutEnabled: takesAttendance && sent.IsCheckOutEnabled,
    IsFamilyCheckinEnabled: takesAttendance && sent.IsFamilyCheckinEnabled,
    IsNameTagEnabled: takesAttendance && sent.IsNameTagEnabled,
    NameTagFieldId: takesAttendance ? sentNameTagField(call, sent.ChurchServiceMemberFieldId, stored) : 0,
  };
}

/** Only a field that the caller may read gets onto the tags; any other counts as none. */
function sentNameTagField(call: Call, fieldId: number, stored?: Readonly<ChurchEvent>): number {
  if (!fieldId || fieldId === stored?.NameTagFieldId) return fieldId;
  const isOffered = fieldConfigurations(call.store, call.churchService, call.access!.role).some(
    (field) => field.IsCustomField && field.CanRead && field.FieldConfigurationDto.ChurchServiceMemberFieldId === fieldId,
  );
  return isOffered ? fieldId : 0;
}

function sentManagerIds({ store, churchService }: Call, { Managers }: SentEvent, stored?: Readonly<ChurchEvent>): number[] {
  const hasAccount = (personId: number) => {
    const user = store.find(users, ({ MemberId }) => MemberId === personId);
    return user !== undefined && accessTo(store, user, churchService, false) !== undefined;
  };
  // The form leaves out managers whose records are deleted; they may be restored.
  const unseen = (stored?.ManagerIds ?? []).filter((id) => store.get(people, id)?.IsDeleted);
  const ids = [...new Set([...unseen, ...Managers.map(({ MemberId }) => MemberId)])];
  return ids.every((id) => stored?.ManagerIds.includes(id) || hasAccount(id)) ? ids : refuse('goneChoice');
}

/** A one-time event stays one. Once occurrences are stored, a rule keeps its pattern and its turn of weeks. */
function changedRepeat(store: Store, stored: Readonly<ChurchEvent>, sent: SentEvent, startDay: string): Repeat | null {
  if (!stored.Repeat) return null;
  if (schedulesOf(store, stored.Id).length === 0) return sent.IsRecurrence ? sentRepeat(sent, startDay) : null;
  if (startDay > dayOf(stored.StartsOn)) refuse('startsLater');
  return repeatOf(stored.Repeat, firstDayOf(stored.Repeat, startDay, stored.Repeat.FirstDay), sent);
}

function sentRepeat(sent: SentEvent, startDay: string): Repeat {
  const pattern = sentPattern(sent) ?? refuse('noRepeatDay');
  return repeatOf(pattern, firstDayOf(pattern, startDay), sent);
}

function sentPattern({
  FrequencyType: Frequency,
  WeeklyRecurrentEvent: weekly,
  MonthlyRecurrentEvent: monthly,
}: SentEvent): RepeatPattern | null {
  if (Frequency === FrequencyType.Daily) return { Frequency };
  if (Frequency === FrequencyType.Weekly && weekly.SelectedDays.length)
    return { Frequency, WeeksInterval: weekly.WeeksInterval || 1, Days: [...new Set(weekly.SelectedDays)] };
  if (Frequency === FrequencyType.Monthly && monthly.DatePartTwo)
    return { Frequency, Index: monthly.DatePartOne, Day: monthly.DatePartTwo };
  return null;
}

function repeatOf(pattern: RepeatPattern, FirstDay: string, sent: SentEvent): Repeat {
  const { EndDateTime: LastDay } = {
    [FrequencyType.Daily]: sent.DailyRecurrentEvent,
    [FrequencyType.Weekly]: sent.WeeklyRecurrentEvent,
    [FrequencyType.Monthly]: sent.MonthlyRecurrentEvent,
  }[pattern.Frequency];
  if (LastDay && LastDay < FirstDay) refuse('neverHappens');
  return { ...pattern, FirstDay, LastDay };
}

/** A one-time event takes its occurrence along to its day; a repeat that ends earlier loses the occurrences behind its end. */
function saveWithOccurrences(store: Store, event: ChurchEvent): void {
  store.save(churchEvents, event);
  const stored = schedulesOf(store, event.Id);
  if (!event.Repeat) {
    const day = dayOf(event.StartsOn);
    if (stored.length) store.save(schedules, { ...stored[0], Day: day });
    else ensureStored(store, { event, day });
    return;
  }
  const { LastDay } = event.Repeat;
  for (const { Id } of stored.filter(({ Day }) => LastDay && Day > LastDay)) {
    if (hasDependents(store, Id)) refuse('endsTooEarly');
    removeSchedule(store, Id);
  }
}

/** The limit is the calendar's. An event without registration never shows it, so it can't clear it either. */
function saveLimitDays(call: Call, event: Readonly<ChurchEvent>, { LimitDaysPerCalendar }: SentEvent): void {
  const calendar = call.findRecord(calendars, event.CalendarId);
  if (calendar && event.IsBookingEnabled) call.store.save(calendars, { ...calendar, LimitDays: LimitDaysPerCalendar });
}

function checkSeats(seats: number | null, taken: number): void {
  if (seats !== null && seats < taken) refuse('tooFewSeats', { count: taken });
}

function among(ids: number[], id: number): number {
  return ids.includes(id) ? id : refuse('goneChoice');
}
