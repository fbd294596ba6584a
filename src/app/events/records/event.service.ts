import { Injectable } from '@angular/core';
import { type Observable } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { PaymentMethodFilter, PaymentStatusFilter } from '@app/core/enums/enums';
import type { EventEditVm, EventPageVm } from './event-edit-vm';
import type { EventDetailsVm, EventListItemVm, EventSchedulesVm, EventsFilter } from './event-views';

export interface ParticipantsFilter {
  EventId: number;
  ScheduleId: number | null;
  /** "YYYY-MM-DD"; names an occurrence that is not stored yet. */
  ScheduleDate: string | null;
  Page: number;
  PageSize: number;
  SearchText: string;
}

export interface TicketPaymentsFilter extends ParticipantsFilter {
  PaymentMethod: PaymentMethodFilter;
  Status: PaymentStatusFilter;
  SelectAll: boolean;
  SelectedOrExcludedIds: number[];
}

interface Participant {
  EventId: number;
  MemberId: number;
}

/** The staff's side of whole events. Where the answer belongs to booking, the caller names its record. */
@Injectable({ providedIn: 'root' })
export class EventService extends BaseApiService {
  constructor() {
    super('EventService', 'Meetings/Event');
  }

  listEvents(filter: EventsFilter): Observable<EventListItemVm[]> {
    return this.getResultData('ListEvents', { ...filter }).pipe(asList());
  }

  getEventDetails(eventId: number): Observable<EventDetailsVm | null> {
    return this.getResultData('EventDetails', { eventId });
  }

  getListEventSchedules(eventId: number, filter: EventsFilter): Observable<EventSchedulesVm | null> {
    return this.getResultData('ListEventSchedules', { ...filter, eventId });
  }

  /** Answers the new event's id. */
  createEvent(event: EventEditVm): Observable<JsonActionResult<number>> {
    return this.postResult('Create', event);
  }

  getEventData(eventId: number, displayBlockUI = false): Observable<EventEditVm | null> {
    return this.getResultData('Edit', { eventId }, { displayBlockUI });
  }

  /** The record's own `Id` says which event is meant. */
  updateEvent(_eventId: number, event: EventEditVm): Observable<JsonActionResult<unknown>> {
    return this.postResult('Update', event);
  }

  deleteEvent(eventId: number): Observable<JsonActionResult<unknown>> {
    return this.postResult(`Delete/${eventId}`, null);
  }

  initEventPage(): Observable<EventPageVm | null> {
    return this.getResultData('InitEventPage');
  }

  getFormListForEvents(): Observable<KeyValue<number, string>[] | null> {
    return this.getResultData('GetFormListForEvents');
  }

  listEventParticipants<Answer>(filter: ParticipantsFilter): Observable<Answer> {
    return this.postResultData('ListEventParticipants', filter, WITHOUT_OVERLAY);
  }

  addEventParticipant(participant: Participant): Observable<JsonActionResult<unknown>> {
    return this.postResult('AddEventParticipant', participant, WITHOUT_OVERLAY);
  }

  deleteEventParticipant({ EventId, MemberId }: Participant): Observable<JsonActionResult<unknown>> {
    return this.postResult('DeleteEventParticipant', { EventId, MemberId, Id: 0 });
  }

  /** The people come as a bare list. */
  listMemberForEventParticipants(eventId: number, text: string): Observable<KeyValue<number, string>[]> {
    return this.getResult(`ListMemberForEventParticipants/${eventId}`, { text }, WITHOUT_OVERLAY).pipe(asList());
  }

  getAllowedBookingEventsForMember<Answer>(memberId: number): Observable<Answer> {
    return this.getResultData('GetAllowedBookingEventsForMember', { memberId });
  }

  getTicketsPaymentList<Answer>(filter: TicketPaymentsFilter): Observable<Answer> {
    return this.postResultData('GetTicketsPaymentList', filter);
  }

  /** Answers the id of the person who was made from the guest's details. */
  addMemberFromGuestDetailsBySubmissionId(submissionId: number): Observable<number | null> {
    return this.postResultData('AddMemberFromGuestDetailsBySubmissionId', submissionId);
  }
}
