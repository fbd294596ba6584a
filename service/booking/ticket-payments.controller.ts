import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, PaymentMethodFilter, PaymentMethodType, PaymentStatusFilter } from '@app/core/enums/enums';
import { fromCents, sumMoney } from '@app/core/utilities/money';
import type { BookingPaymentRow, PaymentTicketsVm } from '@app/events/participants/participant-records';
import type { TicketPaymentsFilter } from '@app/events/records/event.service';
import { describer } from '../attendance/rows';
import { MessageOperation, recipientsAnswer } from '../communication/recipients';
import { Success } from '../framework/answer';
import { Call } from '../framework/call';
import { page, selected } from '../framework/lists';
import { Controller, download, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { amountCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { people } from '../people/records';
import { sendConfirmation } from './confirmation';
import { Listed, listedFields, listedOccurrence, listHead, matches } from './listed';
import { balanceOf, contactOf, holderOf, paymentsAt, peopleOf } from './places';
import { bookings } from './records';
import { opened, seesPlace } from './scope';
import { refuse, words } from './words';

const { Constructs, Permissions } = Constants.Security;
const mayRead = may(Constructs.ScheduleDates, Permissions.Read);

const sentFilter = is.record({
  ...listedFields,
  Status: is.oneOf(PaymentStatusFilter, PaymentStatusFilter.All),
  PaymentMethod: is.oneOf(PaymentMethodFilter, PaymentMethodFilter.All),
} satisfies is.FieldsOf<TicketPaymentsFilter>);
type Filter = is.Output<typeof sentFilter>;

const METHODS: Record<PaymentMethodType, { filter: PaymentMethodFilter; name: Text }> = {
  [PaymentMethodType.Cash]: { filter: PaymentMethodFilter.Cash, name: words.cash },
  [PaymentMethodType.Stripe]: { filter: PaymentMethodFilter.Credit, name: words.online },
  [PaymentMethodType.Paypal]: { filter: PaymentMethodFilter.Credit, name: words.online },
  [PaymentMethodType.Card]: { filter: PaymentMethodFilter.Card, name: words.card },
  [PaymentMethodType.Check]: { filter: PaymentMethodFilter.Check, name: words.check },
};

export const ticketPaymentsList: Controller = {
  GetTicketsPaymentList: post(mayRead, (call): PaymentTicketsVm => {
    const sent = call.read(sentFilter);
    const listed = listedOccurrence(call, sent);
    const all = paymentRows(call, listed, '');
    const [Paid, Remaining, Donation] = (['Paid', 'Remaining', 'DonationAmount'] as const).map((field) =>
      // What is to be given back to one lowers nobody's debt.
      sumMoney(all.map((row) => Math.max(row[field], 0))),
    );
    return {
      ...listHead(call, listed),
      TotalAmount: sumMoney([Paid, Remaining]),
      Paid,
      Remaining,
      Donation,
      IsTicketPaymentAllowed: !!listed.event.Payment,
      IsDonationEnabled: !!listed.event.Donation || Donation > 0,
      BookingPaymentsList: page(filteredRows(call, sent), sent),
    };
  }),
};

export const ticketPaymentsBulk: Controller = {
  ExportTicketPayments: download(mayRead, (call) => {
    const { name, number, tickets, method, checkNo, paid, remaining, donation } = words;
    const headings = [name, number, tickets, method, checkNo, paid, remaining, donation].map((heading) => call.say(heading));
    const rows = chosenRows(call).map((row) => [
      row.DisplayName,
      row.BookingId,
      row.NumberOfTickets,
      row.PaymentMethod === null ? '' : call.say(METHODS[row.PaymentMethod].name),
      row.CheckNo,
      ...[row.Paid, row.Remaining, row.DonationAmount].map(amountCell),
    ]);
    return spreadsheet(call, words.payments, [headings, ...rows]);
  }),
  ResendBookingEmail: post(mayRead, (call) => {
    const open = chosenRows(call).map((row) => opened(call, call.record(bookings, row.BookingId)));
    const count = open.filter((booking) => booking.places.length && sendConfirmation(booking)).length;
    return count ? new Success(count, { message: words.resent, values: { count } }) : refuse('noAddress');
  }),
  GetSmsRecipients: bookers(BulkOperationType.CommunicateBySms),
  GetEmailRecipients: bookers(BulkOperationType.CommunicateByEmail),
  GetNotificationRecipients: bookers(BulkOperationType.CommunicateByNotification),
};

function bookers(operation: MessageOperation) {
  return post(mayRead, (call) => {
    const address = operation === BulkOperationType.CommunicateBySms ? 'Mobile' : 'Email';
    const chosen = chosenRows(call).map(({ BookingId }) => {
      const seen = peopleOf(call.store, BookingId).filter((place) => seesPlace(call, place));
      // Whoever booked may have died since, which is entered as "Archive". The list still names them, as it says who has paid.
      const living = seen.filter(
        (place) => holderOf(call.store, place)[address] && !call.store.get(people, place.MemberId)?.IsArchived,
      );
      const booking = call.record(bookings, BookingId);
      return holderOf(call.store, contactOf(call.store, booking, living.length ? living : seen, address));
    });
    return recipientsAnswer(call, operation, chosen);
  });
}

/** With nothing ticked it is all that the filter finds. A ticked booking stays meant when it no longer fits the filter. */
function chosenRows(call: Call): BookingPaymentRow[] {
  const sent = call.read(sentFilter);
  const isTicked = !sent.SelectAll && sent.SelectedOrExcludedIds.length > 0;
  const rows = isTicked ? paymentRows(call, listedOccurrence(call, sent), '') : filteredRows(call, sent);
  return selected(
    rows.map((row) => ({ ...row, Id: row.BookingId })),
    { ...sent, SelectAll: !isTicked },
  );
}

function filteredRows(call: Call, sent: Filter): BookingPaymentRow[] {
  const statusOf = ({ Paid, Remaining }: BookingPaymentRow) =>
    Remaining <= 0 ? PaymentStatusFilter.Paid : Paid ? PaymentStatusFilter.PartialPayment : PaymentStatusFilter.UnPaid;
  return paymentRows(call, listedOccurrence(call, sent), sent.SearchText)
    .filter((row) => sent.Status === PaymentStatusFilter.All || sent.Status === statusOf(row))
    .filter(
      ({ PaymentMethod: method }) => !sent.PaymentMethod || (method !== null && METHODS[method].filter === sent.PaymentMethod),
    );
}

/** The latest booking first. The search finds a booking by any of its people whom the caller sees. */
function paymentRows(call: Call, { event, occurrence }: Listed, text: string): BookingPaymentRow[] {
  const describe = describer(call);
  return paymentsAt(call.store, occurrence ?? { event })
    .flatMap(({ booking, places }) => {
      const seen = (places.length ? places : peopleOf(call.store, booking.Id)).filter((place) => seesPlace(call, place));
      if (!seen.some(({ Id, MemberId }) => matches(text, describe({ MemberId, SubmissionId: Id }), booking.Id))) return [];
      const contact = contactOf(call.store, booking, seen);
      const { ticketsDue, toGiveBack } = balanceOf(booking, places);
      const { name, photo } = describe({ MemberId: contact.MemberId, SubmissionId: contact.Id });
      return {
        BookingId: booking.Id,
        ScrambledBookingId: booking.ScrambledId,
        DisplayName: name,
        PhotoPath: photo,
        MemberId: contact.MemberId ?? 0,
        SubmissionId: contact.Id,
        NumberOfTickets: places.length,
        PaymentMethod: booking.Method,
        CheckNo: booking.CheckNo,
        Paid: fromCents(booking.PaidCents),
        Remaining: fromCents(ticketsDue - toGiveBack),
        DonationAmount: booking.IsDonationPaid ? fromCents(booking.DonationCents) : 0,
      };
    })
    .reverse();
}
