import { Constants } from '@app/core/constants/constants';
import { Call } from '../framework/call';
import { daysFrom, dayText, momentText } from '../framework/days';
import { callIn } from '../framework/later-call';
import { anyone, Controller, get, may } from '../framework/method';
import * as is from '../framework/schema';
import { accessSettingsOf } from '../member/church-info';
import { occurrenceCard } from './occurrence-card';
import { Occurrence, occurrencesOfAll, spanOf } from './occurrences';
import { ChurchEvent } from './records';
import { eventsFor, showsEvents, staffSees } from './scope';

const { Constructs, Permissions } = Constants.Security;

export const scheduleController: Controller = {
  ListDashboardSchedules: get(may(Constructs.ScheduleDates, Permissions.Read), upcoming),
  GetEventsCardsConfigurations: get(anyone, cardsConfiguration),
};

export const memberEventController: Controller = {
  GetEventsCardsConfigurations: get(anyone, cardsConfiguration),
};

/** A public list names its church. */
function cardsConfiguration(anyCall: Call) {
  const { churchId } = anyCall.read(is.record({ churchId: is.key }));
  const call = churchId ? callIn(anyCall, churchId) : anyCall;
  if (!call?.knownChurch) return { CanAccessEventsCards: false, UpcomingEventsDurationInDays: 0 };
  const { UpcomingEventsDurationInDays } = accessSettingsOf(call.store, call.churchService.Id);
  return { CanAccessEventsCards: showsEvents(call), UpcomingEventsDurationInDays };
}

function upcoming(call: Call) {
  return comingOccurrences(call, eventsFor(call, staffSees)).map((occurrence) => occurrenceCard(call, occurrence));
}

/** Those that are not over yet. */
export function comingOccurrences(
  { store, now, churchService }: Call,
  events: readonly Readonly<ChurchEvent>[],
  daysAhead = accessSettingsOf(store, churchService.Id).UpcomingEventsDurationInDays,
): Occurrence[] {
  return occurrencesOfAll(store, events, dayText(now), dayText(daysFrom(now, daysAhead))).filter(
    (occurrence) => spanOf(occurrence).end > momentText(now),
  );
}
