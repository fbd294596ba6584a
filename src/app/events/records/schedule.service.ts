import { inject, Injectable } from '@angular/core';
import { Store } from '@ngrx/store';
import { type Observable, type Subscription, tap } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { PaymentMethodType } from '@app/core/enums/enums';
import { OccurrenceService } from '@app/shared/event-card/occurrence.service';
import type {
  AttendanceCard,
  AttendanceChange,
  AttendanceTrackingEntry,
  AttendeeRow,
  CheckOutChange,
  NonParticipantsAttendanceDto,
  QuickAttendanceVm,
} from './attendance';
import { AttendanceActions } from './attendance.actions';
import type { EventEditVm } from './event-edit-vm';

export interface CancelBookingRequest {
  EventId: number;
  ScheduleId: number;
  MemberId: number;
  SubmissionId: number | null;
  /** The whole booking, not one ticket of it. */
  DeleteAllBooking: boolean;
  /** Shows that the caller holds the booking; staff need none. */
  ScrambledBookingId?: string;
}

export interface PaidAmountRequest {
  BookingId: number;
  Amount: number;
  PaymentMethod: PaymentMethodType;
  /** Empty unless it was paid by check. */
  CheckNo: string;
  /** The sum that was shown: when it is no longer the stored one, nothing is changed. */
  PaidBefore: number;
}

export interface GuestsCountRequest {
  ScheduleId: number;
  UnknownAttendeesCount: number;
  /** The number that was shown before: only the difference to it is added, since others count too. */
  CountedFrom: number;
}

type Change = AttendanceChange | CheckOutChange;
type Cards = JsonActionResult<AttendanceCard[] | null>;

/** The staff's side of single occurrences; storing one and its two switches come from the cards' own client. */
@Injectable({ providedIn: 'root' })
export class ScheduleService extends OccurrenceService {
  private readonly store = inject(Store);

  listQuickAttendanceMembers(scheduleId: number, displayBlockUI: boolean): Observable<QuickAttendanceVm | null> {
    return this.getResultData(`ListQuickAttendanceMembers/${scheduleId}`, {}, { displayBlockUI });
  }

  addOrRemoveAttendance(changes: AttendanceChange[]): Observable<Cards> {
    return this.sendAndTrack('AddOrRemoveAttendance', changes);
  }

  checkOut(changes: CheckOutChange[]): Observable<Cards> {
    return this.sendAndTrack('CheckOut', changes);
  }

  /** `GroupId` 0 stands for all groups. */
  exportMembers(request: { GroupId: number; IsAttended: boolean; ScheduleId: number }): Subscription {
    return this.donwloadFile('ExportQuickAttendanceMembers', request);
  }

  updateUnknownAttendeesCount(request: GuestsCountRequest): Observable<JsonActionResult> {
    return this.postResult('UpdateUnknownAttendeesCount', request, WITHOUT_OVERLAY).pipe(
      tap(({ Type }) => {
        if (Type !== 'success') return;
        // The entry names nobody, not even a guest, so the other devices read their list anew.
        const nobody = { scheduleId: request.ScheduleId, memberId: -1, type: 'in', isCheckIn: true, date: null } as const;
        this.store.dispatch(AttendanceActions.CHECK_IN_STATE_CHANGES({ members: [nobody] }));
      }),
    );
  }

  /** A stored occurrence is asked for by its id alone, any other by its event and day. */
  getScheduleData(
    eventId: number,
    scheduleId: number,
    eventInstanceDate: string | null = null,
    displayBlockUI = false,
  ): Observable<EventEditVm | null> {
    return this.getResultData('Edit', { eventId, scheduleId, eventInstanceDate }, { displayBlockUI });
  }

  updateSchedule(record: EventEditVm): Observable<JsonActionResult<unknown>> {
    return this.postResult('Update', record);
  }

  getMeetingGroups(): Observable<KeyValue<number, string>[]> {
    return this.getResultData('GetMeetingGroups', {}, WITHOUT_OVERLAY).pipe(asList());
  }

  deleteSchedule(scheduleId: number): Observable<JsonActionResult<unknown>> {
    return this.postResult(`DeleteSchedule/${scheduleId}`, null);
  }

  deleteVirtualSchedule(eventId: number, instanceDate: string): Observable<JsonActionResult<unknown>> {
    return this.changeByGet('DeleteVirtualSchedule', { eventId, instanceDate });
  }

  exportSchedules(body: object): Subscription {
    return this.donwloadFile('ExportSchedules', body);
  }

  cancelBooking(request: CancelBookingRequest): Observable<JsonActionResult<unknown>> {
    return this.postResult('CancelBooking', request);
  }

  listMemberFamilyForBooking<Answer>(memberId: number, scheduleId: number): Observable<Answer> {
    return this.getResultData('ListMemberFamilyForBooking', { memberId, scheduleId }, WITHOUT_OVERLAY);
  }

  addNonParticipantsAttendance(dto: NonParticipantsAttendanceDto): Observable<JsonActionResult<AttendeeRow[] | null>> {
    return this.postResult('AddNonParticipantsAttendance', dto);
  }

  changeBookingPaidAmount(request: PaidAmountRequest) {
    // Each press counts anew: by the sum before it the service sees whether it has been there.
    return this.postResult('ChangeBookingPaidAmount', request, { entry: request });
  }

  mapQuickAttendanceToFBTracking(changes: readonly Change[], cards: readonly AttendanceCard[]): AttendanceTrackingEntry[] {
    return changes.map((change) => {
      // People without a record may all have the id 0, so it says nothing about whose card it is.
      const card = change.MemberId > 0 ? cards.find(({ MemberId }) => MemberId === change.MemberId) : undefined;
      const who = { scheduleId: change.ScheduleId, memberId: change.MemberId };
      return 'IsCheckIn' in change
        ? { ...who, type: 'in', isCheckIn: change.IsCheckIn, date: card?.CheckinDate || null }
        : { ...who, type: 'out', isCheckIn: change.IsCheckOut, date: card?.CheckoutDate || null };
    });
  }

  /** The door's page stays usable meanwhile and reports the outcome itself. */
  private sendAndTrack(methodName: string, changes: readonly Change[]): Observable<Cards> {
    const quietly = { displayBlockUI: false, displayNotification: false };
    return this.postResult<AttendanceCard[] | null>(methodName, changes, quietly).pipe(
      tap(({ Type, ResultData: cards }) => {
        if (Type !== 'success') return;
        const members = this.mapQuickAttendanceToFBTracking(changes, cards ?? []);
        this.store.dispatch(AttendanceActions.CHECK_IN_STATE_CHANGES({ members }));
      }),
    );
  }
}
