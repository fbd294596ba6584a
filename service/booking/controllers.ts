import { Controllers } from '../framework/method';
import { bookableEvents, memberBooking, staffBooking } from './booking.controller';
import { participantsBulk, participantsController } from './participants.controller';
import { ticketPaymentsBulk, ticketPaymentsList } from './ticket-payments.controller';

export const bookingControllers: Controllers = {
  'Member/Event': memberBooking,
  'Meetings/Schedule': staffBooking,
  'Meetings/Event': { ...bookableEvents, ...participantsController, ...ticketPaymentsList },
  'Meetings/EventParticipantBulkOperation': participantsBulk,
  'Meetings/PeopleTicketPaymentBulkOperation': ticketPaymentsBulk,
};
