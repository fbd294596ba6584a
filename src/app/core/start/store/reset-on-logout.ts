import { Action, ActionReducer } from '@ngrx/store';
import { logoutCompleted } from '../../state/session.actions';

/** What the store held for one person is gone for the next: every feature starts anew. */
export function resetOnLogoutMetaReducer<State>(reducer: ActionReducer<State>): ActionReducer<State> {
  return (state, action: Action) => reducer(action.type === logoutCompleted.type ? undefined : state, action);
}
