import { BookingMemberStatus, GivingAccountType, SeatsType } from '@app/core/enums/enums';
import { fromCents } from '@app/core/utilities/money';
import type {
  BookingDetailsVm,
  BookingMemberVm,
  BookingPageInit,
  EventInstanceDetailsVm,
} from '@app/events/booking/booking-records';
import { isGuest, nameOf } from '../communication/addressees';
import { calendarOfEvent } from '../events/calendars';
import { scrambledFormId } from '../events/neighbours';
import { occurrenceCard, remainingSeats } from '../events/occurrence-card';
import { dayOf } from '../events/occurrences';
import { callerSees, isGroupLeader, staffEdits, staffSees } from '../events/scope';
import { paymentOptions } from '../giving/payments';
import { people } from '../people/records';
import { cancellable } from './cancel';
import { bookingPayment } from './payment';
import { balanceOf, guestAt, holderOf, leadOf } from './places';
import { BookedPlace } from './records';
import { mayCancel, OpenBooking, Visit } from './scope';

const NO_DONATION = { IsAllowed: false, Title: '', SuggestedAmount: 0, SelectedFundId: 0 };

export function occurrenceDetails({ call, occurrence }: Visit): EventInstanceDetailsVm {
  const { event, Photo } = occurrence;
  const isStaff = staffSees(call, event);
  const card = occurrenceCard(call, occurrence);
  return {
    ...card,
    CountOfAttendees: isStaff ? card.CountOfAttendees : 0,
    Description: occurrence.Description,
    Photo: Photo && { Path: Photo.Path, AltText: Photo.AltText },
    Location: event.Location,
    IsMultipleDaysInstance: dayOf(occurrence.StartsOn) !== dayOf(occurrence.EndsOn),
    Sessions: occurrence.Sessions.map(({ Notes: _, MemberId, ...session }) => ({
      ...session,
      MemberId: isStaff ? MemberId : null,
      MemberIsDeleted: isStaff && !!MemberId && (call.store.get(people, MemberId)?.IsDeleted ?? true),
    })),
    IsGroupLeaderCanEditEvent: isGroupLeader(call) && staffEdits(call, event),
    IsAnonymousBookingAllowed: occurrence.IsAnonymousBookingAllowed,
    IsBookingPerFamily: event.SeatsType === SeatsType.Family,
    ScrambledFormId: event.IsBookingEnabled ? scrambledFormId(call.store, event.FormId) : '',
    ChurchServiceName: call.churchService.Name,
    ChurchLogoPath: call.churchService.PhotoPath ?? '',
  };
}

export function bookingPage({ call, occurrence }: Visit, BookingMembers: BookingMemberVm[]): BookingPageInit {
  const { event } = occurrence;
  return {
    ...paymentOptions(call, event.Payment?.PaymentAccountId),
    BookingMembers,
    Tickets: event.Payment?.Tickets ?? [],
    NumberOfAvailableSeats: remainingSeats(call.store, occurrence),
    CalendarLimitOfDays: calendarOfEvent(call.store, event).LimitDays,
    IsBookingPerSchedules: event.IsBookingPerSchedules,
    IsUserOrMemberAccessCanViewSchedule: callerSees(call, event),
    MinAllowedPaymentAmount: event.Payment?.MinAllowedPaymentAmount ?? 0,
    EventDonation: event.Donation ?? NO_DONATION,
    PaymentAdditionalData: '',
    TotalPaid: 0,
    Remaining: 0,
    DonationAmount: 0,
  };
}

export function bookingDetails(open: OpenBooking): BookingDetailsVm {
  const { call, occurrence, booking, places } = open;
  // The holder of a guest's link sees what was typed, also after the guest has become a person.
  const shown = (place: Readonly<BookedPlace>) => (place.Guest && !call.access ? guestAt(place) : holderOf(call.store, place));
  const canGo = cancellable(open);
  const page = bookingPage(
    open,
    places.map((place) => ({
      MemberId: isGuest(shown(place)) ? 0 : place.MemberId!,
      MemberFullName: nameOf(call, shown(place)),
      BookingMemberStatus: BookingMemberStatus.Active,
      SubmissionId: place.Id,
      IsAllowToCancel: canGo(place),
      SelectedTicket: place.Ticket,
    })),
  );
  const { due, toGiveBack } = balanceOf(booking, places);
  const business = occurrence.event.Payment?.PaymentAccountId;
  const usesPayPal = due > 0 && page.GivingAccountType === GivingAccountType.Paypal;
  const lead = call.findOwnPerson(booking.BookerId) ?? (places.length ? shown(leadOf(booking, places)) : undefined);
  const payer =
    lead &&
    (isGuest(lead) ? lead : call.findOwnPerson(lead.Id) && { ...lead.Name, LastName: lead.Name.SecondName, Email: lead.Email });
  return {
    BookingId: booking.Id,
    EventDetails: occurrenceDetails(open),
    BookingPageInit: {
      ...page,
      TotalPaid: fromCents(booking.PaidCents),
      Remaining: fromCents(due - toGiveBack),
      DonationAmount: fromCents(booking.DonationCents),
      PaymentAdditionalData: usesPayPal ? bookingPayment.payPalReference(call, { BookingId: booking.Id }, { business }) : '',
    },
    IsAllowedToCancel: mayCancel(open),
    PaymentMethodType: booking.Method,
    LastDigits: booking.LastDigits,
    CheckNo: booking.CheckNo,
    FirstName: payer?.FirstName ?? '',
    LastName: payer?.LastName ?? '',
    Email: payer?.Email ?? '',
  };
}
