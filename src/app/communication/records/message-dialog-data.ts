import type { KeyValue } from '@app/core/data/key-value';

/** What the e-mail, text and notification dialogs are opened with. */
export interface MessageDialogData {
  /** The method to which the dialog posts `filter` to learn its recipients. */
  url?: string;
  /** A list's request for a bulk operation; that of the follow-ups carries the operation in `BulkOperationDto`. */
  filter?: object;
  /** Hides the choice between the people, their parents and their children. */
  hideCommunicateWithFilter?: boolean;
  /** E-mail and text: after the send. A text gives true when it went to the phone's own messaging app. */
  callBackAfterSend?: (isSentFromPhone?: boolean) => void;
  /** Notification: true after the send. */
  callBack?: (isSent: boolean) => void;
  /** Text: it is for one person, who can't be taken off. */
  openFromMemberDetails?: boolean;
  /** Notification: fixed recipients in place of `url` and `filter`, by the ids of their accounts. */
  usersList?: KeyValue<number, string>[];
}
