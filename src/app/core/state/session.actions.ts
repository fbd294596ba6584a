import { createAction, props } from '@ngrx/store';

/** The user asked to sign out. */
export const logout = createAction('[Session] Logout');

/** The `info` of the way to the login page after a sign-out. No page may refuse it: nothing can be saved any more. */
export const SIGNED_OUT = Symbol('signed out');

/** The sign-out has finished: every store feature returns to its initial state. */
export const logoutCompleted = createAction('[Session] Logout_Completed');

/** Another church service shows from now on: nothing of the former one may stay on the screen. */
export const churchLeft = createAction('[Session] Church_Left');

/** Identifies the signed-in user to the session recorder again, with more properties. */
export const updateSessionRecorderData = createAction(
  '[Session] Update_Session_Recorder_Data',
  props<{ extraProps: Record<string, unknown> }>(),
);
