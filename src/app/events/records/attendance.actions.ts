import { createAction, props } from '@ngrx/store';
import type { AttendanceTrackingEntry } from './attendance';

/** What keeps the devices in step that take attendance of one occurrence. */
export const AttendanceActions = {
  START_TRACKING: createAction('[Attendance] Raise enter check-in page', props<{ scheduleId: number }>()),
  STOP_TRACKING: createAction('[Attendance] Raise exit from check-in page', props<{ scheduleId: number }>()),
  CHECK_IN_STATE_CHANGES: createAction(
    '[Attendance] Sent Check-In data to server',
    props<{ members: AttendanceTrackingEntry[] }>(),
  ),
  CHECK_IN_STATE_CHANGED: createAction('[Attendance] Check-In State Changed', props<{ member: AttendanceTrackingEntry }>()),
};
