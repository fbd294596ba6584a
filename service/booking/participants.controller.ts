import { Constants } from '@app/core/constants/constants';
import { AttendeeType, BulkOperationType } from '@app/core/enums/enums';
import type { EventParticipantRow, EventParticipantsVm } from '@app/events/participants/participant-records';
import { attendances } from '../attendance/records';
import { expectedComeFrom, isInAudience } from '../attendance/roster';
import { describer } from '../attendance/rows';
import { eachOnce, guestsAlsoComeFrom, guestSource } from '../communication/addressees';
import { isMessageOperation, recipientsAnswer } from '../communication/recipients';
import { churchEvents } from '../events/records';
import { findEvent, staffSees } from '../events/scope';
import { submissions, submissionsOf } from '../forms/records';
import { SamePersonFinder } from '../forms/same-person';
import { Bare, NotAllowed, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { page, selected } from '../framework/lists';
import { Controller, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { spreadsheet } from '../framework/spreadsheet';
import { guestsReach } from '../people/entered-email';
import { emptyPerson } from '../people/new-person';
import { runOnPeople } from '../people/people-list';
import { peopleRequest } from '../people/people-request';
import { personChoice } from '../people/person-choice';
import { people } from '../people/records';
import { changesOf, recordRevision } from '../people/revisions';
import { peopleNamed } from './candidates';
import { Listed, listedFields, listedOccurrence, listHead, matches } from './listed';
import { byBooking, guestAt, placesAt } from './places';
import { bookedPlaces, participants } from './records';
import { seesPlace } from './scope';
import { refuse, words } from './words';

const { Constructs, Permissions } = Constants.Security;
const mayRead = may(Constructs.ScheduleDates, Permissions.Read);

const sentFilter = is.record(listedFields);
const sentParticipant = is.record({ EventId: is.id, MemberId: is.id });

interface Line {
  MemberId: number | null;
  SubmissionId: number | null;
  FormResponseId?: number | null;
  booking?: { Id: number; ScrambledId: string; count: number };
}

expectedComeFrom((store, occurrence) => [
  ...store.all(participants).flatMap(({ EventId, MemberId }) => {
    const isNamed = EventId === occurrence.event.Id && occurrence.event.AttendeeType === AttendeeType.Individuals;
    return isNamed ? { MemberId, SubmissionId: null } : [];
  }),
  ...byBooking(store, placesAt(store, occurrence)).flatMap(({ booking, places }) =>
    places.map(({ Id, MemberId }) => ({
      MemberId,
      SubmissionId: MemberId ? null : Id,
      BookingId: booking.Id,
      ScrambledBookingId: booking.ScrambledId,
    })),
  ),
]);

guestsAlsoComeFrom((call, id, wasSeen) => {
  const place = call.findRecord(bookedPlaces, id);
  return place?.Guest && (wasSeen || staffSees(call, call.record(churchEvents, place.EventId))) ? guestAt(place) : undefined;
});

export const participantsController: Controller = {
  ListEventParticipants: post(mayRead, (call): EventParticipantsVm => {
    const sent = call.read(sentFilter);
    const listed = listedOccurrence(call, sent);
    return {
      ...listHead(call, listed),
      IsBookingEnabled: listed.event.IsBookingEnabled,
      ScheduleDate: listed.occurrence?.StartsOn ?? null,
      IsAnonymousBookingAllowed: !!listed.occurrence?.IsAnonymousBookingAllowed,
      Participants: page(participantRows(call, listed, sent.SearchText), sent),
    };
  }),

  ListMemberForEventParticipants: get(mayRead, (call) => {
    const named = new Set(namedFor(call, findEvent(call, call.id, staffSees).Id).map(({ MemberId }) => MemberId));
    const found = peopleNamed(call, call.text('text'), ({ Id }) => named.has(Id));
    return new Bare(found.map((person) => personChoice(call, person)));
  }),

  AddEventParticipant: post(mayRead, (call) => {
    const { event, person, stored } = sentChoice(call);
    if (event.AttendeeType !== AttendeeType.Individuals || event.IsBookingEnabled) refuse('notForNamed');
    if (!stored) call.store.add(participants, { ChurchServiceId: event.ChurchServiceId, EventId: event.Id, MemberId: person.Id });
    return new Success(true, { message: words.added });
  }),

  DeleteEventParticipant: post(may(Constructs.Members, Permissions.Delete), (call) => {
    call.store.remove(participants, (sentChoice(call).stored ?? refuse('notFound')).Id);
    return new Success(true, { message: words.removed });
  }),

  AddMemberFromGuestDetailsBySubmissionId: post(may(Constructs.Members, Permissions.Add), addGuestAsPerson),
};

export const participantsBulk: Controller = {
  EventParticipantsBulkActions: post(mayRead, (call) => {
    const [sent, request] = [call.read(sentFilter), call.read(peopleRequest)];
    const listed = listedOccurrence(call, sent);
    // A ticked row stays meant when the search has moved on.
    const rows = participantRows(call, listed, sent.SelectAll ? sent.SearchText : '');
    const keyed = rows.map((row) => ({ row, Id: listed.event.IsBookingEnabled ? row.SubmissionId : row.Id }));
    const chosen = selected(keyed, sent).map(({ row }) => row);
    const persons = eachOnce(chosen.flatMap(({ Id }) => call.findPerson(Id) ?? []));
    const guestRows = chosen.filter((row) => row.IsGuest);
    if (isMessageOperation(request.OperationType)) {
      const guests = guestRows.flatMap((row) => guestSource.find(call, row.SubmissionId) ?? []);
      return recipientsAnswer(call, request.OperationType, [...persons, ...guests]);
    }
    return request.OperationType === BulkOperationType.Export && guestRows.length
      ? exportWithGuests(call, chosen)
      : runOnPeople(call, request, () => persons);
  }),
};

function namedFor(call: Call, eventId: number) {
  return call.records(participants).filter(({ EventId }) => EventId === eventId);
}

function sentChoice(call: Call) {
  const { EventId, MemberId } = call.read(sentParticipant);
  const [event, person] = [findEvent(call, EventId, staffSees), call.person(MemberId)];
  return { event, person, stored: namedFor(call, event.Id).find((one) => one.MemberId === person.Id) };
}

function linesOf(call: Call, { event, occurrence }: Listed): Line[] {
  const { store } = call;
  if (event.IsBookingEnabled) {
    return byBooking(store, placesAt(store, occurrence ?? { event })).flatMap(({ booking: { Id, ScrambledId }, places }) =>
      places.map((place) => ({ ...place, SubmissionId: place.Id, booking: { Id, ScrambledId, count: places.length } })),
    );
  }
  if (event.AttendeeType === AttendeeType.FormSubmissions) {
    const lines = submissionsOf(store, event.FormId).map(({ Id, MemberId }) => ({
      MemberId,
      SubmissionId: Id,
      FormResponseId: Id,
    }));
    return [...new Map(lines.map((line) => [line.MemberId ?? line.SubmissionId, line])).values()];
  }
  const ids =
    event.AttendeeType === AttendeeType.Individuals
      ? namedFor(call, event.Id).map(({ MemberId }) => MemberId)
      : store.all(people).flatMap((person) => (isInAudience(event, person) ? person.Id : []));
  return ids.map((MemberId) => ({ MemberId, SubmissionId: null }));
}

/** A group leader gets the people of their groups, and the guests. */
function participantRows(call: Call, listed: Listed, text: string): EventParticipantRow[] {
  const describe = describer(call);
  return linesOf(call, listed)
    .filter((line) => (line.booking ? seesPlace(call, line) : !line.MemberId || call.findPerson(line.MemberId)))
    .flatMap((line) => {
      const who = describe(line);
      if (!matches(text, who, line.booking?.Id)) return [];
      return {
        // Without bookings the rows are told apart by this id.
        Id: line.MemberId ?? (line.booking ? 0 : -line.SubmissionId!),
        FullName: who.name,
        PhotoPath: who.photo,
        Mobile: who.mobile,
        Email: who.email,
        IsGuest: !line.MemberId,
        SubmissionId: line.SubmissionId ?? 0,
        ScrambledBookingId: line.booking?.ScrambledId ?? '',
        FormResponseId: line.FormResponseId ?? 0,
        BookingTicketsCount: line.booking?.count ?? 0,
      };
    })
    .sort((a, b) => a.FullName.localeCompare(b.FullName));
}

/** Guests have no other fields than these. */
function exportWithGuests(call: Call, rows: EventParticipantRow[]) {
  if (!call.may(Constructs.Members, Permissions.Export)) throw new NotAllowed(true);
  const headings = [words.name, words.mobile, words.email].map((heading) => call.say(heading));
  return spreadsheet(call, words.people, [headings, ...rows.map(({ FullName, Mobile, Email }) => [FullName, Mobile, Email])]);
}

/** Somebody whom the church certainly knows is linked and not added again. The guest's form and check-ins follow. */
function addGuestAsPerson(call: Call): Success {
  const { store, user, id } = call;
  const guest = guestSource.find(call, id);
  const [place, submission] = [call.findRecord(bookedPlaces, id), call.findRecord(submissions, id)];
  if (!guest?.FirstName || (place ?? submission)?.MemberId) refuse('noGuest');
  let person = new SamePersonFinder(call).certain(guest);
  if (!person) {
    const empty = emptyPerson(store, call.churchService);
    person = store.add(people, {
      ...empty,
      Name: { ...empty.Name, FirstName: guest.FirstName, SecondName: guest.LastName },
      ...guestsReach(call, guest),
      // A group leader would not see somebody who is in none of their groups.
      GroupIds: [...call.access!.assignment.GroupIds],
      CreatedById: user.MemberId,
      LastModifiedById: user.MemberId,
    });
    recordRevision(call, 'create', [changesOf(call, undefined, person)]);
  }
  const MemberId = person.Id;
  if (place) store.save(bookedPlaces, { ...place, MemberId });
  const answers = submission ?? store.get(submissions, place?.FormResponseId);
  if (answers) store.save(submissions, { ...answers, MemberId });
  for (const came of call.records(attendances).filter(({ SubmissionId }) => SubmissionId === id))
    store.save(attendances, { ...came, MemberId, SubmissionId: null });
  return new Success(MemberId, { message: words.added });
}
