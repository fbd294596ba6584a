import type { EmailDialogDataDto, SmsDialogDataDto } from '@app/communication/records/communication-records';
import type { NotificationDialogDataDto } from '@app/communication/records/notification-records';
import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import { NotAllowed } from '../framework/answer';
import { Call } from '../framework/call';
import { inFamilies } from '../people/filter';
import { readableFields } from '../people/member-fields';
import { Person } from '../people/records';
import { Addressee, eachOnce, isGuest, nameOf, recipientId } from './addressees';
import { reachOf } from './reach';
import { accountsByPerson, addressBook } from './send';
import { creditOf } from './text-credit';

const { Constructs, Permissions } = Constants.Security;
const { CommunicateBySms, CommunicateByEmail, CommunicateByNotification } = BulkOperationType;

export type MessageOperation = typeof CommunicateBySms | typeof CommunicateByEmail | typeof CommunicateByNotification;

const WAYS = {
  // The phone app writes a text itself, so the numbers are for everybody who may read them.
  [CommunicateBySms]: { kind: 'text', permission: Permissions.Read, answer: textRecipients },
  [CommunicateByEmail]: { kind: 'mail', permission: Permissions.Email, answer: emailRecipients },
  [CommunicateByNotification]: { kind: 'notification', permission: Permissions.Notification, answer: notificationRecipients },
} as const;

/** Relatives may lie beyond the people that the sender looks after, so reaching them is a right of its own. */
const RIGHT_FOR: Partial<Record<FamilySearchType, string>> = {
  [FamilySearchType.Parents]: Permissions.communicateWzParents,
  [FamilySearchType.Children]: Permissions.communicateWzChildren,
};

export const isMessageOperation = (operation: BulkOperationType | undefined): operation is MessageOperation =>
  operation !== undefined && operation in WAYS;

/**
 * What a list answers to a send dialog, given the rows that its request means: those of them, or of their parents or
 * children, whom such a message reaches. Sending accepts exactly these. `along` are written to themselves in any case.
 */
export function recipientsAnswer(
  call: Call,
  operation: MessageOperation,
  chosen: readonly Addressee[],
  scope = FamilySearchType.All,
  along: readonly Readonly<Person>[] = [],
) {
  const { kind, permission, answer } = WAYS[operation];
  const rights = [permission, RIGHT_FOR[scope] ?? permission];
  if (!rights.every((right) => call.may(Constructs.Members, right))) throw new NotAllowed();
  const [mayReach, addressOf] = [reachOf(call), addressBook(call.store, kind)];
  // A death is entered as "Archive". Only a message to nobody else is meant for the archived.
  const isMeant = chosen.every((one) => !isGuest(one) && one.IsArchived);
  const named = chosen.filter((one): one is Readonly<Person> => !isGuest(one) && (isMeant || !one.IsArchived));
  const persons = [...inFamilies(call, named, scope), ...along].filter(mayReach);
  const guests = scope === FamilySearchType.All ? chosen.filter((one) => isGuest(one) && one.SubmissionId) : [];
  return answer(call, eachOnce([...persons, ...guests]).filter(addressOf));
}

function textRecipients(call: Call, reached: Addressee[]): SmsDialogDataDto {
  const isShown = readableFields(call)('Mobile');
  return {
    MemberList: reached.map((one) => ({ Id: recipientId(one), FullName: nameOf(call, one), Value: isShown ? one.Mobile : '' })),
    ...creditOf(call),
  };
}

function emailRecipients(call: Call, reached: Addressee[]): EmailDialogDataDto {
  return {
    MembersList: reached.map((one) => ({ Id: recipientId(one), FullName: nameOf(call, one) })),
    EmailReplyTo: call.churchService.EmailReplyTo,
  };
}

/** Notifications reach people who have an account, by its id. */
function notificationRecipients(call: Call, reached: Addressee[]): NotificationDialogDataDto {
  const accounts = accountsByPerson(call.store);
  return {
    UserList: reached.flatMap((one) => (isGuest(one) ? [] : { Key: accounts.get(one.Id)!.Id, Value: nameOf(call, one) })),
  };
}
