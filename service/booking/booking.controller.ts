import { Constants } from '@app/core/constants/constants';
import { BookingMemberStatus } from '@app/core/enums/enums';
import type { BookingCardVm } from '@app/events/booking/booking-records';
import { isInService } from '../admin/hierarchy';
import { calendarOfEvent } from '../events/calendars';
import { takesOnlinePayments } from '../events/neighbours';
import { occurrenceCard } from '../events/occurrence-card';
import { spanOf } from '../events/occurrences';
import { comingOccurrences } from '../events/schedule.controller';
import { callerSees, eventsFor, isPublic, staffSees } from '../events/scope';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { callIn } from '../framework/later-call';
import { anyone, Controller, get, may, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { areEventsHiddenFrom } from '../member/church-info';
import { cancelBooking } from './cancel';
import { asCandidates, familyToBook, peopleNamed, statusAt } from './candidates';
import { createBooking } from './create';
import { changePaidAmount, chargeBooking } from './payment';
import { balanceOf, byBooking, heldPlaces, isOwnAsGuest, leadOf } from './places';
import { BookedPlace } from './records';
import { bookingByLink, opened, staffBooks, visit } from './scope';
import { bookingDetails, bookingPage, occurrenceDetails } from './views';

const { Constructs, Permissions } = Constants.Security;
const mayBook = may(Constructs.ScheduleDates, Permissions.Booking);

/** How far ahead staff are offered events to book somebody for. */
const BOOKING_DAYS_AHEAD = 120;

const sentChoice = is.record({ scheduleId: is.id, searchText: is.text(), memberId: is.id });

/** On the staff's controller and on the members' alike: what the caller may do follows from their role at the event's church. */
const forEverybody: Controller = {
  GetEventInstanceDetails: get(anyone, (call) =>
    occurrenceDetails(visit(call, call.read(is.record({ scheduleId: is.key })).scheduleId)),
  ),
  InitializeBookingPage: get(anyone, initializeBookingPage),
  CreateBooking: post(anyone, createBooking),
  GetBookingDetails: get(anyone, (call) =>
    bookingDetails(bookingByLink(call, call.read(is.record({ bookingId: is.key })).bookingId)),
  ),
  CancelBooking: post(anyone, cancelBooking),
};

export const memberBooking: Controller = {
  ...forEverybody,
  ChargeBooking: post(anyone, chargeBooking),
  GetMyBooking: get(signedIn, myBookings),
  GetPublicEventsInstances: get(signedIn, (call) =>
    comingOccurrences(call, areEventsHiddenFrom(call) ? [] : eventsFor(call, callerSees)).map((one) => publicCard(call, one)),
  ),
  GetPublicEventsPage: get(anyone, publicEvents),
};

export const staffBooking: Controller = {
  ...forEverybody,
  ChangeBookingPaidAmount: post(mayBook, changePaidAmount),
  ListMemberFamilyForBooking: get(mayBook, (call) => {
    const { scheduleId, memberId } = call.read(sentChoice);
    return familyToBook(visit(call, scheduleId), memberId);
  }),
};

export const bookableEvents: Controller = {
  GetAllowedBookingEventsForMember: get(mayBook, (call) => {
    const person = call.person(call.read(sentChoice).memberId);
    const events = eventsFor(call, staffSees).filter((event) => event.IsBookingEnabled);
    return comingOccurrences(call, events, BOOKING_DAYS_AHEAD)
      .filter((occurrence) => statusAt(call.store, occurrence)(person) === BookingMemberStatus.Allowed)
      .map((occurrence) => occurrenceCard(call, occurrence));
  }),
};

function initializeBookingPage(anyCall: Call) {
  const { scheduleId, searchText, memberId } = anyCall.read(sentChoice);
  const here = visit(anyCall, scheduleId);
  const { call, occurrence } = here;
  if (!staffBooks(call, occurrence.event)) return bookingPage(here, familyToBook(here, call.identity.user?.MemberId));
  return bookingPage(here, memberId ? familyToBook(here, memberId) : asCandidates(here, peopleNamed(call, searchText)));
}

/**
 * Those of the whole family, and what the caller has booked for friends alone or as a guest, also in a church that they have
 * left since: the coming ones with the nearest first, or all with the latest first.
 */
function myBookings(call: Call): BookingCardVm[] {
  const { store, churchService } = call;
  const showsAll = call.read(is.record({ displayAll: is.flag })).displayAll;
  const isTheirs = ({ MemberId, ChurchServiceId }: Pick<BookedPlace, 'MemberId' | 'ChurchServiceId'>) => {
    const holder = call.findOwnPerson(MemberId);
    if (!holder || ChurchServiceId === churchService.Id) return !!holder;
    return !holder.ChurchServiceIds.includes(ChurchServiceId) && isInService(store, ChurchServiceId);
  };
  const isOwn = isOwnAsGuest(call);
  const cards = byBooking(store, heldPlaces(store))
    .filter(({ booking, places }) => {
      const MemberId = call.user.MemberId;
      const isMadeByThem = booking.BookerId === MemberId || isOwn(leadOf(booking, places));
      return places.some(isTheirs) || (isMadeByThem && isTheirs({ MemberId, ChurchServiceId: booking.ChurchServiceId }));
    })
    .flatMap(({ booking, places }) => {
      const { occurrence } = opened(call, booking);
      const { start, end } = spanOf(occurrence);
      if (!showsAll && end < momentText(call.now)) return [];
      const canPay = !!occurrence.event.Payment?.PaymentAccountId || takesOnlinePayments(store, booking.ChurchServiceId);
      return {
        ScrambledBookingId: booking.ScrambledId,
        ScrambledScheduleId: occurrence.schedule.ScrambledId,
        EventName: occurrence.Name,
        CalendarColor: calendarOfEvent(store, occurrence.event).Color,
        StartTime: start,
        EndTime: end,
        IsWaitingPayment: canPay && balanceOf(booking, places).due > 0,
      };
    })
    .sort((a, b) => a.StartTime.localeCompare(b.StartTime));
  return showsAll ? cards.reverse() : cards;
}

function publicEvents(anyCall: Call) {
  const { churchId, calendars } = anyCall.read(is.record({ churchId: is.key, calendars: is.text(5000) }));
  const call = churchId ? callIn(anyCall, churchId) : anyCall;
  if (!call?.knownChurch) return [];
  const chosen = eventsFor(call, isPublic).filter(
    (event) => !calendars || calendars.split(',').includes(calendarOfEvent(call.store, event).ScrambledId),
  );
  return comingOccurrences(call, chosen).map((occurrence) => publicCard(call, occurrence));
}

const publicCard: typeof occurrenceCard = (call, occurrence) => ({ ...occurrenceCard(call, occurrence), CountOfAttendees: 0 });
