import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

/** What the phone's keyboard plug-in sends. */
export interface KeyboardEvent extends Event {
  keyboardHeight?: number;
}

export interface EventsState {
  keyboard: { event: KeyboardEvent | null; height: number; didHide: boolean; willHide: boolean; willShow: boolean };
  window: { resize: boolean };
}

const payload = props<{ payload: KeyboardEvent }>();

export const EventsActions = {
  keyboardWillShow: createAction('[Keyboard] Will Show', payload),
  keyboardWillHide: createAction('[Keyboard] Will Hide', payload),
  keyboardDidHide: createAction('[Keyboard] Did Hide', payload),
  windowResize: createAction('[Window] Resize', props<{ payload: Event }>()),
};

const quiet = { height: 0, didHide: false, willHide: false, willShow: false };
const initialState: EventsState = { keyboard: { event: null, ...quiet }, window: { resize: false } };

export const eventsReducer = createReducer(
  initialState,
  on(EventsActions.keyboardWillShow, (state, { payload: event }) => ({
    ...state,
    keyboard: { ...quiet, event, height: event.keyboardHeight ?? 0, willShow: true },
  })),
  on(EventsActions.keyboardWillHide, (state, { payload: event }) => ({
    ...state,
    keyboard: { ...quiet, event, willHide: true },
  })),
  on(EventsActions.keyboardDidHide, (state, { payload: event }) => ({ ...state, keyboard: { ...quiet, event, didHide: true } })),
  // A new object each time, so that every resize reaches the subscribers.
  on(EventsActions.windowResize, (state) => ({ ...state, window: { resize: true } })),
);

/** Keyboard and window size; `selectKeyboard` and `selectWindow` tell of their changes. */
export const eventsFeature = createFeature({ name: 'events', reducer: eventsReducer });
export const { selectKeyboard, selectWindow } = eventsFeature;
