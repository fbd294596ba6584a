import { Constants } from '@app/core/constants/constants';
import { EventPrivacy } from '@app/core/enums/enums';
import type { OccurrenceCardVm } from '@app/events/occurrence-card-vm';
import { addDays } from '@app/events/repeat/day-number';
import { CardAudience } from '@app/pages/cards/card-enums';
import { isOffered } from '../admin/features';
import { occurrenceCard } from '../events/occurrence-card';
import { Occurrence, occurrencesOfAll, spanOf } from '../events/occurrences';
import { ChurchEvent, churchEvents } from '../events/records';
import type { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { areEventsHiddenFrom } from '../member/church-info';
import type { CardSource } from './card-sources';
import type { PageCard } from './records';

/** How far ahead a card looks. */
const MOST_DAYS = 731;
const MOST_LISTED = 100;

export const eventSource: CardSource = {
  choices: (call) =>
    eventsFor(call, CardAudience.Member)
      .filter((event) => coming(call, [event], MOST_DAYS).length)
      .map(({ Id, Name, Photo }) => ({ Key: Id, Value: Name, Description: Photo?.Path ?? '' })),

  show(call, id, audience) {
    const event = eventsFor(call, audience).find(({ Id }) => Id === id);
    const [next] = event ? coming(call, [event], MOST_DAYS) : [];
    // The builder still names an event that is over, so that its card can be told from others and removed.
    if (!next) return event && !audience ? { EventName: event.Name, ImageUrl: event.Photo?.Path } : undefined;
    return {
      EventName: next.Name,
      ImageUrl: next.Photo?.Path,
      Date: next.StartsOn,
      ScheduleIdScrambled: next.schedule?.ScrambledId ?? '',
    };
  },
};

export function upcomingOf(
  call: Call,
  { Calendars = [], Days = 0 }: Readonly<PageCard>,
  audience: CardAudience,
): OccurrenceCardVm[] {
  const events = eventsFor(call, audience).filter(
    ({ CalendarId }) => !Calendars.length || Calendars.some(({ Key }) => Key === CalendarId),
  );
  return coming(call, events, Math.min(Days, MOST_DAYS))
    .slice(0, MOST_LISTED)
    .map((occurrence) => occurrenceCard(call, occurrence));
}

/** The audience decides, not the caller: an administrator's preview shows what a guest gets. So does whoever must wait for approval first. */
function eventsFor(call: Call, audience?: CardAudience): Readonly<ChurchEvent>[] {
  if (audience && !isOffered(call.store, call.churchService.Id, Constants.Security.Constructs.ScheduleDates)) return [];
  const isOutsider = audience === CardAudience.Guest || areEventsHiddenFrom(call);
  const allowed = isOutsider ? [EventPrivacy.Public] : [EventPrivacy.Public, EventPrivacy.Members];
  return call.records(churchEvents).filter(({ Privacy }) => !audience || allowed.includes(Privacy));
}

function coming(call: Call, events: Readonly<ChurchEvent>[], days: number): Occurrence[] {
  const now = momentText(call.now);
  return occurrencesOfAll(call.store, events, call.today, addDays(call.today, Math.max(days, 0))).filter(
    (one) => spanOf(one).end >= now,
  );
}
