import { Constants } from '@app/core/constants/constants';
import { BulkOperationType } from '@app/core/enums/enums';
import { Bare, NotAllowed, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { page, selected, unpaged } from '../framework/lists';
import { either, may, Method, post, signedIn } from '../framework/method';
import { Text } from '../framework/text';
import { shownPhoto } from '../shared/photo';
import { bulkUpdate } from './bulk-update';
import {
  archive,
  convertToContact,
  convertToMember,
  copy,
  deletePeople,
  manageGroups,
  move,
  removeFromService,
  restore,
} from './list-changes';
import { exportLetters, exportQrCodes, exportTable } from './list-exports';
import { contactCards, followUpPeople, invitees, mapPeople, messageRecipients } from './list-recipients';
import { readableFields } from './member-fields';
import { fullName } from './names';
import { Chosen, Operation, PeopleRequest, peopleRequest } from './people-request';
import { printRecords } from './print-records';
import { people, Person } from './records';
import { isInScope, mayBringIn } from './scope';
import { cleanName, inNameOrder } from './search';

const { Constructs, Permissions } = Constants.Security;

/** A list of at most so many people is sent whole, so that the client can search in it. */
const MOST_UNPAGED = 500;

const UNKNOWN: Text = { en: 'This list has no such operation.', ar: 'هذه العملية غير متاحة لهذه القائمة.' };
const NOBODY: Text = { en: 'Nobody is chosen.', ar: 'لم يتم اختيار أي شخص.' };

const members = (...permissions: string[]) => may(Constructs.Members, ...permissions);
const mayExport = members(Permissions.Export);
const mayInvite = may(Constructs.Account, Permissions.Read);
const mayManageGroups = either(may(Constructs.Groups, Permissions.Add, Permissions.Edit), members(Permissions.Edit));

const operations: Partial<Record<BulkOperationType, Operation>> = {
  // The phone app writes the text itself, so the numbers are for everybody who may read them.
  [BulkOperationType.CommunicateBySms]: { right: members(Permissions.Read), run: messageRecipients },
  [BulkOperationType.CommunicateByEmail]: { right: members(Permissions.Email), run: messageRecipients },
  [BulkOperationType.CommunicateByNotification]: { right: members(Permissions.Notification), run: messageRecipients },
  [BulkOperationType.FollowUp]: { right: may(Constructs.FollowUp, Permissions.Add), run: followUpPeople },
  [BulkOperationType.InviteUsersByEmail]: { right: mayInvite, run: invitees },
  [BulkOperationType.InviteUsersBySms]: { right: mayInvite, run: invitees },
  [BulkOperationType.Contacts]: { right: mayExport, run: contactCards },
  [BulkOperationType.MapPeople]: { right: members(Permissions.Read), run: mapPeople },

  [BulkOperationType.Export]: { right: mayExport, run: exportTable, isDownload: true },
  [BulkOperationType.QRCode]: { right: mayExport, run: exportQrCodes, isDownload: true },
  [BulkOperationType.Letter]: { right: members(Permissions.Letter), run: exportLetters, isDownload: true },
  [BulkOperationType.DirectoryList]: { right: mayExport, run: printRecords },
  [BulkOperationType.QrCardList]: { right: mayExport, run: printRecords },
  [BulkOperationType.MailingLabels]: { right: mayExport, run: printRecords },

  [BulkOperationType.AddOrRemoveToGroups]: { right: mayManageGroups, run: change(manageGroups), isForWholeService: true },
  [BulkOperationType.BulkUpdate]: { right: members(Permissions.Edit), run: change(bulkUpdate) },
  [BulkOperationType.Copy]: { right: members(Permissions.Read), run: change(copy) },
  [BulkOperationType.Move]: { right: members(Permissions.Delete), run: change(move) },
  [BulkOperationType.Archive]: { right: members(Permissions.Archive), run: change(archive) },
  [BulkOperationType.Restore]: { right: members(Permissions.Archive), run: change(restore) },
  [BulkOperationType.Delete]: { right: members(Permissions.Delete), run: change(deletePeople) },
  [BulkOperationType.Remove]: {
    right: either(members(Permissions.Delete), may(Constructs.Ministry, Permissions.RemoveMembers)),
    run: change(removeFromService),
  },
  [BulkOperationType.ConvertToContact]: { right: may(Constructs.contacts, Permissions.Add), run: change(convertToContact) },
  [BulkOperationType.ConvertToMember]: { right: members(Permissions.Add), run: change(convertToMember) },
};

/**
 * The one method behind a list of people: it lists, exports, messages and changes, as the request's operation says.
 * `matching` gives the people that the list shows for its filter.
 */
export function peopleList(matching: (call: Call, request: Partial<PeopleRequest>) => Chosen): Method {
  return post(signedIn, (call) => {
    const request = call.read(peopleRequest);
    const type = request.OperationType ?? BulkOperationType.List;
    if (type === BulkOperationType.List) {
      if (!members(Permissions.Read)(call)) throw new NotAllowed();
      return listPage(call, matching(call, request), request);
    }
    return runOnPeople(call, request, ({ isForWholeService }) => {
      if (request.SelectAll) return selected(matching(call, request), request);
      const ticked = selected(visiblePeople(call, isForWholeService && mayBringIn(call.access!)), request);
      // What is printed or exported stands in the order in which it was ticked off.
      return inNameOrder(ticked, call.churchService);
    });
  });
}

/** The request's operation, for a list that says itself who is chosen. */
export function runOnPeople(call: Call, request: Partial<PeopleRequest>, chosen: (operation: Operation) => Chosen): unknown {
  const operation = operations[request.OperationType ?? BulkOperationType.List];
  if (!operation) throw new Refusal(UNKNOWN);
  if (!operation.right(call)) throw new NotAllowed(operation.isDownload);
  return operation.run(call, chosen(operation), request);
}

/** The rows of a people list, with what the reader may see of each person: to some, the name alone. */
export function listPage(call: Call, found: Chosen, request: Partial<PeopleRequest>): Bare {
  const toRow = peopleRow(call);
  if (found.length <= MOST_UNPAGED) return new Bare(unpaged(found.map(toRow)));
  // In the order of what the reader doesn't see, the people would tell it.
  if (request.Sort) return new Bare(page(found.map(toRow), request));
  const { Data, ...totals } = page(found, request);
  return new Bare({ ...totals, Data: Data.map(toRow) });
}

export function peopleRow(call: Call) {
  const { churchService: service } = call;
  const isReadable = readableFields(call);
  const mayInviteBySsn = isReadable('SSN') && call.may(Constructs.Account, Permissions.Add);
  return (person: Readonly<Person>) => ({
    Id: person.Id,
    FullName: fullName(person.Name, service),
    CleanedFullName: cleanName(person, service),
    PhotoPath: shownPhoto(isReadable('Photo') ? person : {}),
    IsContact: person.IsContact,
    Mobile: isReadable('Mobile') ? person.Mobile : null,
    Email: isReadable('Email') ? person.Email : '',
    SSN: isReadable('SSN') ? person.SSN : '',
    ShowSsnMemberAccess: mayInviteBySsn && person.SSN !== '',
  });
}

/** Whom a ticked row can mean: archived people and contacts are rows of some lists. */
function visiblePeople({ store, access, churchService }: Call, isForWholeService: boolean | undefined): Chosen {
  return store
    .all(people)
    .filter((person) => !person.IsDeleted)
    .filter((person) => (isForWholeService ? person.ChurchServiceIds.includes(churchService.Id) : isInScope(person, access!)));
}

function change(run: Operation['run']): Operation['run'] {
  return (call, chosen, request) => {
    if (chosen.length === 0) throw new Refusal(NOBODY);
    return run(call, chosen, request);
  };
}
