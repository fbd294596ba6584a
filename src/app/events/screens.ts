export * from './member-screens';
export { EventHeaderComponent } from './details/event-header.component';
export { EventInfoComponent } from './details/event-info.component';
export { EventDateTimeComponent } from './lines/event-date-time.component';
export { EventNameComponent } from './lines/event-name.component';
export { DeleteInstanceDirective } from './lists/delete-instance.directive';
export { InstanceCardComponent } from './lists/instance-card.component';
