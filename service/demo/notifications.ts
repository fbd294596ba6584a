/*
 * Gives the demo users a history of notifications, some still unread and some read. Each entry is
 * sent through `notify`, and its Id then leads to the users' own copies, which are marked as read
 * when the entry is old enough.
 */
import { momentText } from '../framework/days';
import { notify, userNotifications, UserNotificationStatus } from '../shell/notifications';
import type { DemoWorld } from './demo';

const HOUR = 3_600_000;
/**
 * The entries from 46, 21 and 2 hours ago stay unread, while those from 71, 124 and 217 hours ago
 * are marked as read.
 */
const UNREAD_FOR_HOURS = 48;

const MESSAGES: [hoursAgo: number, title: string, body: string, url: string][] = [
  [217, 'Welcome to Verezezo', '<p>Your church is set up. Have a look around.</p>', ''],
  [124, 'Picnic after the service', '<p>Bring something to share. Directions: https://example.org/picnic</p>', ''],
  [71, 'Thank you', '<p>Thank you to everybody who helped at the market.</p>', ''],
  [46, 'The choir meets earlier', '<p>This week the choir meets at 6:30 pm in the hall.</p>', ''],
  [21, 'New people this week', '<p>Some people joined the church.</p>', '/Core/Member/Index'],
  [2, 'Volunteers wanted', '<p>The <b>welcome team</b> looks for two more people on Sunday.</p>', ''],
];

export function addNotifications({ store, today, users }: DemoWorld): void {
  for (const [hoursAgo, Title, Body, Url] of MESSAGES) {
    // The only addresses are those of the staff's pages.
    const userIds = Object.values(users).flatMap((user) => (Url && user === users.member ? [] : [user.Id]));
    const SentOn = momentText(new Date(today.getTime() - hoursAgo * HOUR));
    // The title decides what counts as a system message, so rewording the welcome entry could
    // change its kind.
    const { Id } = notify(store, userIds, { Title, Body, Url, IsSystem: Title.includes('Verezezo'), SentOn, Attachments: [] });
    if (hoursAgo < UNREAD_FOR_HOURS) continue;
    for (const copy of store.all(userNotifications).filter((one) => one.NotificationId === Id)) {
      store.save(userNotifications, { ...copy, Status: UserNotificationStatus.Read });
    }
  }
}
