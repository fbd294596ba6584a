export { EventCommonService, type EventsCardsConfiguration } from './event-common.service';
export type { OccurrenceCardVm } from './occurrence-card-vm';
