import { AppURLs } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import type { PushMessage } from '@app/core/push/fcm';
import { sessions, User } from '../account/records';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { Listen, publish } from '../framework/live';
import { Controller, listen, post, signedIn } from '../framework/method';
import { sendMessage } from '../framework/outbox';
import * as is from '../framework/schema';
import { Store } from '../framework/store';
import { escapeHtml } from '../framework/text';
import { Attachment } from '../shared/attachments';
import { notify } from '../shell/notifications';
import { PushDevice, pushDevices } from './records';

interface Notice {
  Title: string;
  /** Plain text. */
  Text: string;
  /** A page to open instead of the notification, or empty. */
  Url: string;
  IsSystem: boolean;
  files?: readonly Readonly<Attachment>[];
}

const channelOf = (userId: number, token: string) => `push/${userId}/${token}`;

/** Puts a notification into the user's list and pushes it to each of their devices. */
export function pushTo(store: Store, user: Readonly<User>, { Title, Text, Url, IsSystem, files = [] }: Notice): void {
  const { Id } = notify(store, [user.Id], {
    Title,
    Body: asParagraph(Text),
    Url,
    IsSystem,
    SentOn: momentText(store.clock.now),
    Attachments: files.map(({ Id, FileName, Path, Size }) => ({ AttachmentId: Id, FileName, Path, Size })),
  });
  const data = { Url: Url || `${AppURLs.CoreUrls.NotificationsUrl}?${QueryStrings.notificationId}=${Id}` };
  const Attachments = files.map(({ FileName, Path }) => ({ Name: FileName, Path }));
  sendMessage(store, 'push', { To: user.UserName, Subject: Title, Text, Data: data, Attachments });
  for (const { Token } of devicesOf(store, user)) {
    publish(store, channelOf(user.Id, Token), { notification: { title: Title, body: Text }, data } satisfies PushMessage);
  }
}

/** A device that was signed out in its absence, as by a new password, is forgotten. */
function devicesOf(store: Store, { Id }: Readonly<User>): Readonly<PushDevice>[] {
  const signedIn = new Set(store.all(sessions).flatMap((one) => (one.UserId === Id ? one.Family : [])));
  store.removeWhere(pushDevices, ({ UserId, Family }) => UserId === Id && !signedIn.has(Family));
  return store.all(pushDevices).filter(({ UserId }) => UserId === Id);
}

export function asParagraph(text: string): string {
  return `<p>${escapeHtml(text).replaceAll('\n', '<br>')}</p>`;
}

/** The device gets nothing any more. Knowing its token is the proof of being that device. */
export function forgetDevice(store: Store, token: string): void {
  store.removeWhere(pushDevices, ({ Token }) => Token === token);
}

export const pushToken = is.text(4096);

export const deviceMethods: Controller = {
  SubscribeToDefaultTopics: post(signedIn, (call) => subscribe(call, call.read(is.record({ Token: pushToken })).Token, [])),

  SubscribeToTopic: post(signedIn, (call) => {
    const { Token, TopicList } = call.read(is.record({ Token: pushToken, TopicList: is.list(is.text(100), 20) }));
    subscribe(call, Token, TopicList);
  }),

  Unsubscribe: post(signedIn, (call) => forgetDevice(call.store, call.read(is.record({ token: pushToken })).token)),
};

/** Stands in for the provider's delivery to a browser. */
export const listenToPushes = listen(
  signedIn,
  (call) => new Listen(channelOf(call.user.Id, call.read(is.record({ Token: pushToken })).Token)),
);

/** A device belongs to whoever signed in on it last. */
function subscribe({ store, user, identity }: Call, Token: string, topics: string[]): void {
  if (!Token) return;
  const former = store.find(pushDevices, (device) => device.Token === Token && device.UserId === user.Id);
  forgetDevice(store, Token);
  const Topics = [...new Set([...(former?.Topics ?? []), ...topics])];
  store.add(pushDevices, { UserId: user.Id, Family: identity.session?.Family ?? '', Token, Topics });
}
