import { daysFrom, momentText } from '../framework/days';
import { notify } from '../shell/notifications';
import type { DemoWorld } from './demo';

const MESSAGES: [daysAgo: number, title: string, body: string, url: string][] = [
  [9, 'Welcome to Verezezo', '<p>Your church is set up. Have a look around.</p>', ''],
  [5, 'Picnic after the service', '<p>Bring something to share. Directions: https://example.org/picnic</p>', ''],
  [2, 'The choir meets earlier', '<p>This week the choir meets at 6:30 pm in the hall.</p>', ''],
  [1, 'New people this week', '<p>Some people joined the church.</p>', '/Core/Member/Index'],
  [0, 'Volunteers wanted', '<p>The <b>welcome team</b> looks for two more people on Sunday.</p>', ''],
];

export function addNotifications({ store, today, users }: DemoWorld): void {
  const userIds = Object.values(users).map((user) => user.Id);
  for (const [daysAgo, Title, Body, Url] of MESSAGES) {
    const SentOn = momentText(daysFrom(today, -daysAgo));
    notify(store, userIds, { Title, Body, Url, IsSystem: daysAgo > 7, SentOn, Attachments: [] });
  }
}
