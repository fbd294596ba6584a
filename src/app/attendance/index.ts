export { checkInFormUrl } from './check-in-form/check-in-form-address';
export { BookingActions, PendingForms } from './check-in-form/pending-forms';
export { attendeeKey } from './records/attendee-key';
export type * from './records/booking-request';
