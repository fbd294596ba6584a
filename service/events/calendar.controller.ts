import { Constants } from '@app/core/constants/constants';
import { Paths } from '@app/core/constants/fields';
import { ALL_CALENDARS, type CalendarItem, type CalendarItems, type PublicCalendarVm } from '@app/events/records/calendar-item';
import type { CalendarRequest, CalendarVm } from '@app/events/records/calendar-vm';
import { isOffered } from '../admin/features';
import { nameGiver } from '../admin/known-services';
import { Bare, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { anyone, Controller, either, get, may, post, Right, staff } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { birthdayItems, eventItems, followUpItems } from './calendar-items';
import { AnyCalendar, calendarsOf, takesEvents } from './calendars';
import { calendarChoices } from './choices';
import { calendarFeed, feedAddress, isOfFollowUps } from './feed';
import { calendars, churchEvents } from './records';
import { removeEvent } from './remove';
import { callerSees, eventsFor, isGroupLeader, isPublic, staffDeletes, staffSees } from './scope';
import { newScrambledId } from './scrambled-id';
import { DayRange, sentRange } from './sent-range';

const { Constructs, Permissions } = Constants.Security;

const ALL: Text = { en: 'All calendars', ar: 'كل التقاويم' };
const SAVED: Text = { en: 'The calendar was saved.', ar: 'تم حفظ التقويم.' };
const DELETED: Text = { en: 'The calendar was deleted.', ar: 'تم حذف التقويم.' };
const INCOMPLETE: Text = { en: 'A calendar needs a name and a colour.', ar: 'يحتاج التقويم إلى اسم ولون.' };
const TAKEN: Text = { en: 'Name already exists', ar: 'الاسم موجود بالفعل' };
const NO_CALENDAR: Text = { en: 'This calendar was not found.', ar: 'لم يتم العثور على هذا التقويم.' };
const NOT_YOURS: Text = {
  en: 'This calendar holds events that you may not delete.',
  ar: 'يحتوي هذا التقويم على أحداث لا يمكنك حذفها.',
};

// The calendar's day limit and its public id are not the dialog's to change, whatever it sends.
const sentCalendar = is.record({ Id: is.id, Name: is.text(100), Color: is.text(7) } satisfies is.FieldsOf<
  CalendarRequest,
  'IsSystem' | 'Url' | 'LimitDays' | 'ScrambledId'
>);
const sentDays = is.record({ start: is.day, end: is.day });

/** Calendars belong to the whole church service, so a group leader doesn't keep them. */
const mayKeep =
  (...permissions: string[]): Right =>
  (call) =>
    may(Constructs.ScheduleDates, ...permissions)(call) && !isGroupLeader(call);

export const calendarController: Controller = {
  ListCalendars: get(staff, (call) => (call.flag('excludeNotAllowedToAddEvents') ? choices(call) : allCalendars(call))),
  Read: get(either(may(Constructs.Calendar, Permissions.Read), may(Constructs.ScheduleDates, Permissions.Read)), (call) => {
    const range = sentDayRange(call);
    const events = eventItems(call, eventsFor(call, staffSees), range);
    return itemsAnswer([...events, ...birthdayItems(call, range), ...followUpItems(call, range)]);
  }),
  IsCalendarNameExist: post(mayKeep(Permissions.Add, Permissions.Edit), (call) => isNameTaken(call, call.read(sentCalendar))),
  Create: post(mayKeep(Permissions.Add), (call) => {
    const named = checked(call, { ...call.read(sentCalendar), Id: 0 });
    call.store.add(calendars, { ...named, ChurchServiceId: call.churchService.Id, LimitDays: 0, ScrambledId: newScrambledId() });
    return new Success(choices(call), { message: SAVED });
  }),
  Update: post(mayKeep(Permissions.Edit), (call) => {
    const sent = call.read(sentCalendar);
    call.store.save(calendars, { ...call.record(calendars, sent.Id, NO_CALENDAR), ...checked(call, sent) });
    return new Success(choices(call), { message: SAVED });
  }),
  Delete: post(mayKeep(Permissions.Delete), (call) => {
    const { Id } = call.record(calendars, call.id, NO_CALENDAR);
    for (const event of call.records(churchEvents).filter(({ CalendarId }) => CalendarId === Id)) {
      if (!staffDeletes(call, event)) throw new Refusal(NOT_YOURS);
      removeEvent(call.store, event.Id);
    }
    call.store.remove(calendars, Id);
    return new Success(choices(call), { message: DELETED });
  }),
};

export const publicCalendarController: Controller = {
  ListCalendars: get(anyone, (call): PublicCalendarVm => {
    const { Name, PhotoPath } = nameGiver(call, namedChurch(call));
    // A calendar of which the caller sees nothing isn't even named.
    const inUse = new Set(eventsFor(call, callerSees).map(({ CalendarId }) => CalendarId));
    return {
      ServiceName: Name,
      ServicePhotoPath: PhotoPath || Paths.ChurchDefaultPhoto,
      CalendarsList: choices(call).filter(({ Id }) => inUse.has(Id)),
    };
  }),
  Events: get(anyone, (call) => {
    namedChurch(call);
    const events = eventsFor(call, call.flag('isPublicPage') ? isPublic : callerSees);
    return itemsAnswer(eventItems(call, events, sentDayRange(call)));
  }),
  Feed: get(anyone, (call) => {
    namedChurch(call, isOfFollowUps(call) ? Constructs.FollowUp : Constructs.Calendar);
    return calendarFeed(call);
  }),
};

/** An address with a wrong id must not show some other church, nor any what is switched off there. */
function namedChurch(call: Call, feature: string = Constructs.Calendar) {
  if (!call.namedChurch || !isOffered(call.store, call.namedChurch.Id, feature)) throw new Refusal(NO_CALENDAR);
  return call.namedChurch;
}

function sentDayRange(call: Call): DayRange {
  const { start, end } = call.read(sentDays);
  return sentRange(start, end);
}

function itemsAnswer(Data: CalendarItem[]): Bare {
  return new Bare({ Data, Total: Data.length, Errors: null } satisfies CalendarItems);
}

function choices(call: Call): CalendarVm[] {
  return calendarChoices(call).map((calendar) => calendarVm(call, calendar));
}

function allCalendars(call: Call): CalendarVm[] {
  const all = { Id: ALL_CALENDARS, Name: call.say(ALL), Color: '#616161', IsSystem: true, LimitDays: 0, ScrambledId: '' };
  const each = calendarsOf(call.store, call.churchService.Id, call.language).map((calendar) => calendarVm(call, calendar));
  return [{ ...all, Url: feedAddress(call) }, ...each];
}

function calendarVm(call: Call, calendar: AnyCalendar): CalendarVm {
  const { ChurchServiceId: _, ...shown } = calendar;
  return { ...shown, Url: takesEvents(calendar) ? feedAddress(call) + calendar.ScrambledId : '' };
}

function checked(call: Call, sent: is.Output<typeof sentCalendar>): { Name: string; Color: string } {
  if (!sent.Name || !/^#[0-9a-f]{6}$/i.test(sent.Color)) throw new Refusal(INCOMPLETE);
  if (isNameTaken(call, sent)) throw new Refusal(TAKEN);
  return { Name: sent.Name, Color: sent.Color };
}

function isNameTaken(call: Call, { Id, Name }: is.Output<typeof sentCalendar>): boolean {
  const others = calendarsOf(call.store, call.churchService.Id, call.language).filter((calendar) => calendar.Id !== Id);
  return others.some((calendar) => calendar.Name.toLowerCase() === Name.toLowerCase());
}
