import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

/** A push message that arrived while the program is open. */
export interface PushMessage {
  notification: { body?: string; title?: string; id?: string };
  data?: { Url?: string } & Record<string, unknown>;
}

export interface FcmState {
  /** The device's push token. */
  token: string | null;
  sendTokenToServer: boolean;
  topics: readonly string[];
  /** Topics asked for before the device had its token. */
  savedTopics: readonly string[];
  /** The last message that arrived while the program was open. */
  lastMsg: PushMessage | null;
}

const topicNames = props<{ topicNames: string[] }>();

export const FcmActions = {
  register: createAction('[FCM] Register FCM'),
  registerInProgress: createAction('[FCM] Register FCM in progress'),
  registerSuccessfully: createAction('[FCM] Register FCM successfully', props<{ token: string }>()),
  sendTokenToServer: createAction('[FCM] Send token to server'),
  sendTokenAfterRegister: createAction('[FCM] Send token to server after register'),
  addToTopic: createAction('[FCM] Add to topic', topicNames),
  addToTopicSuccessfully: createAction('[FCM] Add to topic successfully', topicNames),
  saveTopicUntilRegister: createAction('[FCM] Save topic until register', topicNames),
  receiveMessage: createAction('[FCM] Receive message', props<{ msg: PushMessage }>()),
};

const initialState: FcmState = { token: null, sendTokenToServer: false, topics: [], savedTopics: [], lastMsg: null };

/** The device's registration for push messages: the device layer reports to it, signing out reads it. */
export const fcmFeature = createFeature({
  name: 'fcm',
  reducer: createReducer(
    initialState,
    on(FcmActions.registerSuccessfully, (state, { token }) => ({ ...state, token })),
    on(FcmActions.receiveMessage, (state, { msg: lastMsg }) => ({ ...state, lastMsg })),
    on(FcmActions.addToTopicSuccessfully, (state, { topicNames }) => ({ ...state, topics: [...state.topics, ...topicNames] })),
    on(FcmActions.saveTopicUntilRegister, (state, { topicNames }) => ({
      ...state,
      savedTopics: [...state.savedTopics, ...topicNames],
    })),
  ),
});
