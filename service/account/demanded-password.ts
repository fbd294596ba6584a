import { Text } from '../framework/text';
import type { Identity } from './sessions';

export const NEW_PASSWORD_NEEDED: Text = { en: 'You must use a new password.', ar: 'يجب استخدام كلمة مرور جديدة.' };

/** The way to the new password, the way out, and what the frame around that page asks for once, at its start. */
const OPEN_MEANWHILE = new Set([
  'Account/GetUserStateVm',
  'Account/GetCurrentUserSettings',
  'Account/ChangePassword',
  'Account/LogOff',
  'Core/Notification/GetUserNotificationsNotReadCount',
  'Core/Notification/Messages',
  ...['Core', 'Member'].flatMap((area) =>
    ['SubscribeToDefaultTopics', 'SubscribeToTopic', 'Unsubscribe'].map((name) => `${area}/Notification/${name}`),
  ),
]);

/** Whoever must change the password does that before anything else. */
export function waitsForNewPassword({ user }: Identity, path: string): boolean {
  return !!user?.IsChangingPasswordRequired && !OPEN_MEANWHILE.has(path);
}
