import { Constants } from '@app/core/constants/constants';
import { Call } from '../framework/call';
import { daysFrom, dayText, momentText } from '../framework/days';
import { anyone, Controller, get, may } from '../framework/method';
import { occurrenceCard } from './occurrence-card';
import { occurrencesOfAll, spanOf } from './occurrences';
import { eventsFor, staffSees } from './scope';

const { Constructs, Permissions } = Constants.Security;

/** How far ahead the cards of coming events reach. */
const DAYS_AHEAD = 14;

export const scheduleController: Controller = {
  ListDashboardSchedules: get(may(Constructs.ScheduleDates, Permissions.Read), upcoming),
  GetEventsCardsConfigurations: get(anyone, cardsConfiguration),
};

export const memberEventController: Controller = {
  GetEventsCardsConfigurations: get(anyone, cardsConfiguration),
};

function cardsConfiguration() {
  return { CanAccessEventsCards: true, UpcomingEventsDurationInDays: DAYS_AHEAD };
}

function upcoming(call: Call) {
  const { now } = call;
  return occurrencesOfAll(call.store, eventsFor(call, staffSees), dayText(now), dayText(daysFrom(now, DAYS_AHEAD)))
    .filter((occurrence) => spanOf(occurrence).end > momentText(now))
    .map((occurrence) => occurrenceCard(call, occurrence));
}
