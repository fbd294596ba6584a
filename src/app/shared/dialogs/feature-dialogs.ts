import { InjectionToken, Type } from '@angular/core';

/** Dialogs that belong to a feature and open from anywhere. */
export interface FeatureDialogs {
  /** Writes a message to the people given as its data. */
  sms: () => Promise<Type<unknown>>;
  email: () => Promise<Type<unknown>>;
  notification: () => Promise<Type<unknown>>;
  /** Shows a QR code of its data's `value` over the text `desc`. */
  qrCode: () => Promise<Type<unknown>>;
  /** Adds, changes and deletes calendars; calls its data's `callBack` after each change. */
  calendars: () => Promise<Type<unknown>>;
  /** Hands out links, frame codes and the feeds of its data's `calendersList`. */
  shareCalendar: () => Promise<Type<unknown>>;
  /** Shares the address of an event. */
  eventLink: () => Promise<Type<unknown>>;
  /** Exports or prints the people of a list request. */
  exportPeople: () => Promise<Type<unknown>>;
  followUp: () => Promise<Type<unknown>>;
  /** Invites the people of a list request as users or to the member area. */
  inviteUsers: () => Promise<Type<unknown>>;
}

/** Where these dialogs lie; each is loaded when it first opens. */
export const FEATURE_DIALOGS = new InjectionToken<FeatureDialogs>('FEATURE_DIALOGS', {
  providedIn: 'root',
  factory: () => ({
    sms: () => import('@app/communication/sms/manage-sms.component').then((file) => file.ManageSmsComponent),
    email: () => import('@app/communication/email/send-email.component').then((file) => file.SendEmailComponent),
    notification: () =>
      import('@app/communication/notification/push-notification.component').then((file) => file.PushNotificationComponent),
    qrCode: () => import('../qr-code/qr-code-dialog.component').then((file) => file.QrCodeDialogComponent),
    calendars: () =>
      import('@app/events/calendars/manage-calendar-type.component').then((file) => file.ManageCalendarTypeComponent),
    shareCalendar: () => import('@app/events/share/share-calendar.component').then((file) => file.ShareCalendarComponent),
    eventLink: () => import('@app/events/share/event-share-link.component').then((file) => file.EventShareLinkComponent),
    exportPeople: () => import('@app/people/export/export-members.component').then((file) => file.ExportMembersComponent),
    followUp: () => import('@app/follow-up/dialog/manage-follow-up.component').then((file) => file.ManageFollowUpComponent),
    inviteUsers: () => import('@app/account/users/invite-users.component').then((file) => file.InviteUsersComponent),
  }),
});
