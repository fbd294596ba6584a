/** Dialogs that belong to a feature and open from anywhere; each is loaded when it first opens. */
export const FEATURE_DIALOGS = {
  /** Writes a message to the people given as its data. */
  sms: () => import('@app/communication/sms/manage-sms.component').then((file) => file.ManageSmsComponent),
  email: () => import('@app/communication/email/send-email.component').then((file) => file.SendEmailComponent),
  notification: () =>
    import('@app/communication/notification/push-notification.component').then((file) => file.PushNotificationComponent),
  /** Shows a QR code of its data's `value` over the text `desc`. */
  qrCode: () => import('../qr-code/qr-code-dialog.component').then((file) => file.QrCodeDialogComponent),
  /** Adds, changes and deletes calendars; calls its data's `callBack` after each change. */
  calendars: () =>
    import('@app/events/calendars/manage-calendar-type.component').then((file) => file.ManageCalendarTypeComponent),
  /** Hands out links, frame codes and the feeds of its data's `calendersList`. */
  shareCalendar: () => import('@app/events/share/share-calendar.component').then((file) => file.ShareCalendarComponent),
  /** Shares the address of an event. */
  eventLink: () => import('@app/events/share/event-share-link.component').then((file) => file.EventShareLinkComponent),
  /** Exports or prints the people of a list request. */
  exportPeople: () => import('@app/people/export/export-members.component').then((file) => file.ExportMembersComponent),
  followUp: () => import('@app/follow-up/dialog/manage-follow-up.component').then((file) => file.ManageFollowUpComponent),
  /** Invites the people of a list request as users or to the member area. */
  inviteUsers: () => import('@app/account/users/invite-users.component').then((file) => file.InviteUsersComponent),
};
