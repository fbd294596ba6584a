import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

/** A push message that arrived while the program is open. */
export interface PushMessage {
  notification: { body?: string; title?: string; id?: string };
  data?: { Url?: string } & Record<string, unknown>;
}

/** The page that a message leads to. Only a path inside the program counts. */
export function pageOf({ data }: Pick<PushMessage, 'data'>): string | null {
  const url = data?.Url;
  return typeof url === 'string' && /^\/?[\w-]+([/?(#]|$)/.test(url) ? url : null;
}

export interface FcmState {
  /** The device's push token. */
  token: string | null;
  topics: readonly string[];
  /** Topics asked for while the device had no token. */
  savedTopics: readonly string[];
  /** Whether push is on for this device; null when that can't be found out. */
  pushNotificationStatus: boolean | null;
  /** The last message that arrived while the program was open. */
  lastMsg: PushMessage | null;
}

const topicNames = props<{ topicNames: string[] }>();

export const FcmActions = {
  register: createAction('[FCM] Register FCM'),
  registerInProgress: createAction('[FCM] Register FCM in progress'),
  registerSuccessfully: createAction('[FCM] Register FCM successfully', props<{ token: string }>()),
  tokenRemembered: createAction('[FCM] Token remembered', props<{ token: string }>()),
  fetchError: createAction('[FCM] Fetch error', props<{ err: unknown }>()),
  sendTokenToServer: createAction('[FCM] Send token to server'),
  sendTokenSuccessfully: createAction('[FCM] Send token to server successfully'),
  sendTokenAfterRegister: createAction('[FCM] Send token to server after register'),
  addToTopic: createAction('[FCM] Add to topic', topicNames),
  addToTopicSuccessfully: createAction('[FCM] Add to topic successfully', topicNames),
  saveTopicUntilRegister: createAction('[FCM] Save topic until register', topicNames),
  registerSavedTopicsSuccessfully: createAction('Register saved topics successfully', topicNames),
  receiveMessage: createAction('[FCM] Receive message', props<{ msg: PushMessage }>()),
  /** A settings page switches push on. */
  askToAllowNotification: createAction('[FCM] Ask to allow push notification'),
  pushNotificationStatus: createAction('[FCM] Push notification status', props<{ flag: boolean | null }>()),
  stopPushNotificationProcess: createAction('[FCM] Stop push notification process'),
  /** A settings page has switched push off, with `FcmService.unsubscribe`. */
  unsubscribe: createAction('[FCM] Unsubscribe token from topics'),
};

const initialState: FcmState = { token: null, topics: [], savedTopics: [], pushNotificationStatus: null, lastMsg: null };

const union = (one: readonly string[], other: readonly string[]) => [...new Set([...one, ...other])];

/** The device's registration for push messages: the device layer reports to it, signing out reads it. */
export const fcmFeature = createFeature({
  name: 'fcm',
  reducer: createReducer(
    initialState,
    on(FcmActions.registerSuccessfully, FcmActions.tokenRemembered, (state, { token }) => ({ ...state, token })),
    on(FcmActions.pushNotificationStatus, (state, { flag }) => ({ ...state, pushNotificationStatus: flag })),
    on(FcmActions.receiveMessage, (state, { msg: lastMsg }) => ({ ...state, lastMsg })),
    on(FcmActions.addToTopicSuccessfully, (state, { topicNames }) => ({ ...state, topics: union(state.topics, topicNames) })),
    on(FcmActions.saveTopicUntilRegister, (state, { topicNames }) => ({
      ...state,
      savedTopics: union(state.savedTopics, topicNames),
    })),
    // The topics wait for the next token.
    on(FcmActions.unsubscribe, (state) => ({
      ...state,
      token: null,
      pushNotificationStatus: false,
      topics: [],
      savedTopics: union(state.savedTopics, state.topics),
    })),
  ),
});
