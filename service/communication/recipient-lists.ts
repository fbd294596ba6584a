import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import { chosenUsers } from '../account/user-list';
import { Call } from '../framework/call';
import { Controllers, may, post, Right } from '../framework/method';
import * as is from '../framework/schema';
import { Addressee, guestSource } from './addressees';
import { MessageOperation, recipientsAnswer } from './recipients';

const { Constructs, Permissions } = Constants.Security;
const { CommunicateBySms, CommunicateByEmail, CommunicateByNotification } = BulkOperationType;

interface RecipientList {
  /** Who may see the list. */
  right: Right;
  /** The rows that the request's filter and selection mean. */
  chosen(call: Call): readonly Addressee[];
  /** For a method that serves one kind of message; otherwise the request's `OperationType` says which. */
  operation?: MessageOperation;
}

/**
 * The methods that do nothing but name a message's recipients, one line for each kind of list. A list whose method
 * also does other things, as the people list's does, calls `recipientsAnswer` itself.
 */
const RECIPIENT_LISTS: Record<string, RecipientList> = {
  'Account/ListChurchServiceUsersForNotifications': {
    right: may(Constructs.Account, Permissions.Read),
    chosen: (call) => chosenUsers(call).map(({ person }) => person),
    operation: CommunicateByNotification,
  },
  'Core/Member/SendSmsToMember': {
    right: may(Constructs.Members, Permissions.Read),
    chosen: onePerson,
    operation: CommunicateBySms,
  },
};

const sentScope = is.record({ CommunicateWith: is.oneOf(FamilySearchType, FamilySearchType.All) });
const sentOperation = is.record({
  OperationType: is.oneOf({ CommunicateBySms, CommunicateByEmail, CommunicateByNotification } as const),
});

export function recipientListControllers(): Controllers {
  const controllers: Controllers = {};
  for (const [address, { right, chosen, operation }] of Object.entries(RECIPIENT_LISTS)) {
    const end = address.lastIndexOf('/');
    (controllers[address.slice(0, end)] ??= {})[address.slice(end + 1)] = post(right, (call) =>
      recipientsAnswer(
        call,
        operation ?? call.read(sentOperation).OperationType,
        chosen(call),
        call.read(sentScope).CommunicateWith,
      ),
    );
  }
  return controllers;
}

function onePerson(call: Call): Addressee[] {
  return call.flag('isGuest') ? [guestSource.find(call, call.id) ?? []].flat() : [call.person()];
}
