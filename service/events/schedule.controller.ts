import { Constants } from '@app/core/constants/constants';
import { Call } from '../framework/call';
import { daysFrom } from '../framework/days';
import { anyone, Controller, get, may } from '../framework/method';
import { uploadPicture } from '../shared/attachments';
import { occurrences } from './occurrences';
import { churchEvents } from './records';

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

const mayEditEvents = may(Constructs.ScheduleDates, Permissions.Add, Permissions.Edit);

export const eventController: Controller = {
  UploadImage: uploadPicture(mayEditEvents),
  UploadFile: uploadPicture(mayEditEvents),
};

function cardsConfiguration() {
  return { CanAccessEventsCards: true, UpcomingEventsDurationInDays: DAYS_AHEAD };
}

function upcoming({ store, churchService, language }: Call) {
  const now = store.clock.now;
  return store
    .all(churchEvents)
    .filter((event) => event.ChurchServiceId === churchService.Id)
    .flatMap((event) => occurrences(event, now, daysFrom(now, DAYS_AHEAD), language))
    .sort((a, b) => a.Date.localeCompare(b.Date));
}
