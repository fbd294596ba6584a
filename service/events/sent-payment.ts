import { Regex } from '@app/core/constants/regex';
import { sumMoney } from '@app/core/utilities/money';
import type { EventDonation, EventPayment } from '@app/events/records/event-edit-vm';
import { Call } from '../framework/call';
import { bookedTicketIds, fundsOf, isBookedForFree } from './neighbours';
import { ChurchEvent } from './records';
import { refuse } from './refusals';
import { SentEvent } from './sent-event';
import { PartIds } from './sent-settings';

/** The ticket types stand in the order in which they were sent. */
export function sentPayment(
  { store }: Call,
  sent: SentEvent,
  partIds: PartIds,
  stored?: Readonly<ChurchEvent>,
): EventPayment | null {
  const { Tickets, PaymentAccountId, ...payment } = sent.EventPayment;
  if (!payment.IsAllowPayment) return null;
  if (stored && !stored.Payment && isBookedForFree(store, stored.Id)) refuse('bookedForFree');
  if (!Tickets.length || (Tickets.length > 1 && Tickets.some(({ Label }) => !Label))) refuse('badTickets');
  if (payment.MinAllowedPaymentAmount > sumMoney(Tickets.map(({ Price }) => Price))) refuse('minimumTooHigh');
  if (PaymentAccountId && !Regex.emailRegex.test(PaymentAccountId)) refuse('badAccount');
  const booked = stored?.Payment?.Tickets.filter(({ Id }) => bookedTicketIds(store, stored.Id).includes(Id)) ?? [];
  if (booked.some((ticket) => !Tickets.some(({ Id }) => Id === ticket.Id))) refuse('bookedTicket');
  return {
    ...payment,
    PaymentAccountId: PaymentAccountId || null,
    Tickets: partIds.assign(Tickets, stored?.Payment?.Tickets).map((ticket, index) => ({ ...ticket, Order: index + 1 })),
  };
}

export function sentDonation({ store, churchService }: Call, { EventDonation: donation }: SentEvent): EventDonation | null {
  if (!donation.IsAllowed) return null;
  const isFund = fundsOf(store, churchService.Id).some(({ Key }) => Key === donation.SelectedFundId);
  return donation.Title && isFund ? donation : refuse('badDonation');
}
