import { Action, ActionReducer, MetaReducer } from '@ngrx/store';
import { churchLeft, logoutCompleted } from '../../state/session.actions';

type State = Record<string, unknown>;

/**
 * What the store held for one person is gone for the next: every feature starts anew. So does all that an area keeps of
 * one church service when another one shows; the features of the program's own start belong to the person and the device.
 */
export function resetFeatures(ofStart: readonly string[]): MetaReducer<any> {
  const kept = (state: State) => Object.fromEntries(ofStart.map((name) => [name, state[name]]));
  return (reducer: ActionReducer<State>) => (state, action: Action) => {
    if (action.type === logoutCompleted.type) return reducer(undefined, action);
    return reducer(state && action.type === churchLeft.type ? kept(state) : state, action);
  };
}
