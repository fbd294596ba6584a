import { inject, Injectable } from '@angular/core';
import { type Action, createAction, createReducer, on, props, ReducerManager, Store } from '@ngrx/store';
import type { AttendeeRow, NonParticipantsAttendanceDto, QuickAttendanceMemberDto, SelfCheckInDto } from '@app/events';
import { attendeeKey } from '../records/attendee-key';
import type { BookingEntry, BookingRequest } from '../records/booking-request';

type AddedPerson = NonParticipantsAttendanceDto['MemberEntries'][number];

export const ScheduleActions = {
  addNonParticipants: createAction(
    '[SCHEDULE] Add Non Participants Attendance',
    props<{ payload: NonParticipantsAttendanceDto }>(),
  ),
  removeNonParticipants: createAction('[SCHEDULE] Remove Non Participants Attendance'),
  updateNonParticipant: createAction('[SCHEDULE] Update Entry Non Participants Attendance', props<{ payload: AddedPerson }>()),
  addMembers: createAction('[SCHEDULE] Add Attendance Members', props<{ payload: AttendeeRow[] }>()),
  removeMembers: createAction('[SCHEDULE] Remove Attendance Members'),
  updateMember: createAction('[SCHEDULE] Update Entry Attendance Members', props<{ payload: QuickAttendanceMemberDto }>()),
};

export const BookingActions = {
  addBookingWithForm: createAction('[Booking] Add Booking With Form', props<{ payload: BookingRequest }>()),
  removeBookingWithForm: createAction('[Booking] Remove Booking With Form'),
  updateEntryInBooking: createAction('[Booking] Update Entry In Booking', props<{ payload: BookingEntry }>()),
};

export const SelfCheckInActions = {
  add: createAction('[HOME] Add Self Check-In', props<{ payload: SelfCheckInDto }>()),
  remove: createAction('[HOME] Remove Self Check-In'),
  updateEntry: createAction('[HOME] Update Entry Self Check-In', props<{ payload: QuickAttendanceMemberDto }>()),
};

export interface PendingState {
  schedule: { nonParticipantsAttendance: NonParticipantsAttendanceDto | null; attendanceMembers: AttendeeRow[] | null };
  bookingForms: { bookingWzFormDto: BookingRequest | null };
  selfCheckIn: SelfCheckInDto | null;
}

function changed<Row extends { MemberId: number }>(rows: Row[], memberId: number, change: Partial<Row>): Row[] {
  return rows.map((row) => (row.MemberId === memberId ? { ...row, ...change } : row));
}

const reducers = {
  schedule: createReducer<PendingState['schedule']>(
    { nonParticipantsAttendance: null, attendanceMembers: null },
    on(ScheduleActions.addNonParticipants, (state, { payload }) => ({ ...state, nonParticipantsAttendance: payload })),
    on(ScheduleActions.removeNonParticipants, (state) => ({ ...state, nonParticipantsAttendance: null })),
    on(ScheduleActions.updateNonParticipant, ({ nonParticipantsAttendance: dto, ...state }, { payload }) => ({
      ...state,
      nonParticipantsAttendance: dto && { ...dto, MemberEntries: changed(dto.MemberEntries, payload.MemberId, payload) },
    })),
    on(ScheduleActions.addMembers, (state, { payload }) => ({ ...state, attendanceMembers: payload })),
    on(ScheduleActions.removeMembers, (state) => ({ ...state, attendanceMembers: null })),
    on(ScheduleActions.updateMember, (state, { payload }) => ({
      ...state,
      attendanceMembers:
        state.attendanceMembers?.map((row) =>
          attendeeKey(row) === attendeeKey(payload) ? { ...row, FormUserEntryDto: payload.FormUserEntryDto } : row,
        ) ?? null,
    })),
  ),
  bookingForms: createReducer<PendingState['bookingForms']>(
    { bookingWzFormDto: null },
    on(BookingActions.addBookingWithForm, (_, { payload }) => ({ bookingWzFormDto: payload })),
    on(BookingActions.removeBookingWithForm, () => ({ bookingWzFormDto: null })),
    on(BookingActions.updateEntryInBooking, ({ bookingWzFormDto: dto }, { payload: { MemberId, FormUserEntry } }) => ({
      bookingWzFormDto: dto && { ...dto, MembersEntries: changed(dto.MembersEntries, MemberId, { FormUserEntry }) },
    })),
  ),
  selfCheckIn: createReducer<SelfCheckInDto | null>(
    null,
    on(SelfCheckInActions.add, (_, { payload }) => payload),
    on(SelfCheckInActions.remove, () => null),
    on(
      SelfCheckInActions.updateEntry,
      (dto, { payload: { MemberId, FormUserEntryDto } }) =>
        dto && { ...dto, MemberSelfCheckInDtos: changed(dto.MemberSelfCheckInDtos, MemberId, { FormUserEntryDto }) },
    ),
  ),
};

/** The people who wait for their page of a form. Asking for it registers its store features, wherever the asker lives. */
@Injectable({ providedIn: 'root' })
export class PendingForms {
  private readonly store = inject<Store<PendingState>>(Store);
  private readonly current = this.store.selectSignal((state) => state);

  constructor() {
    inject(ReducerManager).addReducers(reducers);
  }

  get state(): PendingState {
    return this.current();
  }

  /** The store gets a copy, so the caller's records stay its own. */
  dispatch(action: Action): void {
    this.store.dispatch(structuredClone(action));
  }
}
