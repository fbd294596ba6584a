import { createAction, createFeature, createReducer, on } from '@ngrx/store';
import { AttendanceActions, type AttendanceTrackingEntry } from '@app/events';

/** The listening has begun anew, so changes may have been missed. */
export const trackingResumed = createAction('[Attendance] Tracking Resumed');

export const attendanceFeature = createFeature({
  name: 'attendance',
  reducer: createReducer<{ checkinTracking: AttendanceTrackingEntry | null }>(
    { checkinTracking: null },
    on(AttendanceActions.CHECK_IN_STATE_CHANGED, (_, { member }) => ({ checkinTracking: member })),
  ),
});
