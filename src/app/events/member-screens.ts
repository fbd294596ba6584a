export { LightEventComponent } from './lists/light-event.component';
export { MemberEventsComponent } from './booking/upcoming/member-events.component';
