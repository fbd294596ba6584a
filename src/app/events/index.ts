export { EventCommonService, type EventsCardsConfiguration } from './event-common.service';
export { InstanceCardComponent } from './instance-card.component';
export type { OccurrenceCardVm } from './occurrence-card-vm';
