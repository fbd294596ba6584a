import ical, { type ICalEventData } from 'ical-generator';
import { Constants } from '@app/core/constants/constants';
import { addDays } from '@app/events/repeat/day-number';
import { accessTo, mayDo } from '../account/access';
import { userOfFeedKey } from '../account/feed-key';
import { nameGiver } from '../admin/known-services';
import { followUps } from '../follow-up/records';
import { visibilityTest } from '../follow-up/scope';
import { Download, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { followUpItem } from './calendar-items';
import { calendarChoices } from './choices';
import { dayOf, occurrencesOfAll } from './occurrences';
import { eventsFor, isPublic } from './scope';

const { Constructs, Permissions } = Constants.Security;

const NO_FEED: Text = { en: 'This feed was not found.', ar: 'لم يتم العثور على رابط الاشتراك هذا.' };
const MY_FOLLOW_UPS: Text = { en: 'My Follow Ups', ar: 'افتقاداتي' };

const DAYS_BACK = 90;
const DAYS_AHEAD = 730;
const OF_FOLLOW_UPS = 'FollowUp/';

/** The feed of all calendars; one calendar's has its scrambled id behind this. */
export function feedAddress({ origin, churchService }: Call): string {
  return `${origin}/api/${churchService.Id}/Public/Calendar/Feed/`;
}

export const isOfFollowUps = ({ rest }: Call) => rest.startsWith(OF_FOLLOW_UPS);

/** What a calendar program reads. Occurrences are written out one by one, so that every program shows the same days. */
export function calendarFeed(call: Call): Download {
  const [name, entries] = isOfFollowUps(call) ? ownFollowUps(call) : publicEvents(call);
  const events = entries.map((entry) => ({ ...entry, stamp: call.now }));
  const feed = ical({ name, prodId: { company: 'Verezezo', product: 'Calendar' }, events });
  return new Download('calendar.ics', 'text/calendar; charset=utf-8', `${feed.toString()}\r\n`);
}

function publicEvents(call: Call): [name: string, ICalEventData[]] {
  const calendar = calendarChoices(call).find(({ ScrambledId }) => ScrambledId === call.rest);
  if (call.rest && !calendar) throw new Refusal(NO_FEED);
  const events = eventsFor(call, isPublic).filter(({ CalendarId }) => !calendar || CalendarId === calendar.Id);
  const occurrences = occurrencesOfAll(call.store, events, addDays(call.today, -DAYS_BACK), addDays(call.today, DAYS_AHEAD));
  const entries = occurrences.map(({ event, day, Name, Description, StartsOn, EndsOn }) => ({
    // It stays the same when the occurrence is stored or moved. The event's scrambled id would give its check-in code away.
    id: `event-${event.Id}${event.Repeat ? `-${day}` : ''}@verezezo`,
    summary: Name,
    description: plainText(Description) || null,
    location: event.Location?.GeoFormattedAddress || null,
    ...times(StartsOn, EndsOn, event.IsAllDay),
  }));
  return [[nameGiver(call, call.churchService).Name, calendar?.Name].filter(Boolean).join(' – '), entries];
}

function ownFollowUps(call: Call): [name: string, ICalEventData[]] {
  const { store, churchService } = call;
  const user = userOfFeedKey(store, call.rest.slice(OF_FOLLOW_UPS.length));
  const access = user && accessTo(store, user, churchService, false);
  if (!access || !mayDo(access.role, Constructs.FollowUp, Permissions.readMine)) throw new Refusal(NO_FEED);
  const from = addDays(call.today, -DAYS_BACK);
  const own = call
    .records(followUps)
    .filter(({ FollowerId, Date: day }) => FollowerId === user.MemberId && day >= from)
    .filter(visibilityTest({ store, user }, access));
  const entries = own.map((followUp) => {
    const { Id, Title, Start, End, IsAllDay } = followUpItem(call, followUp);
    return { id: `follow-up-${Id}@verezezo`, summary: Title, ...times(Start, End, IsAllDay) };
  });
  return [call.say(MY_FOLLOW_UPS), entries];
}

/** Times are the church's own and carry no zone; the library writes such a time from a date's UTC fields. */
function times(start: string, end: string, allDay: boolean): Pick<ICalEventData, 'start' | 'end' | 'allDay' | 'floating'> {
  if (allDay) return { allDay, start: new Date(dayOf(start)), end: new Date(addDays(dayOf(end), 1)) };
  return { floating: true, start: new Date(`${start}Z`), end: new Date(`${end}Z`) };
}

function plainText(html: string): string {
  const signs: Record<string, string> = { nbsp: ' ', lt: '<', gt: '>', quot: '"', '#39': "'", amp: '&' };
  return html
    .replace(/<br\s*\/?>|<\/(p|div|li|h\d)>/gi, '\n')
    .replace(/<[^<>]*>/g, '')
    .replace(/&(nbsp|lt|gt|quot|#39|amp);/g, (_, name: string) => signs[name])
    .trim();
}
