import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, FamilySearchType, InvitationType } from '@app/core/enums/enums';
import { users } from '../account/records';
import { invitablePeople } from '../account/user-management';
import { NotAllowed } from '../framework/answer';
import { Call } from '../framework/call';
import { selected } from '../framework/lists';
import { shownPhoto } from '../shared/photo';
import { addressText } from './address-text';
import { groupList } from './choice-lists';
import { inFamilies } from './filter';
import { leadersOf } from './group-leaders';
import { readableFields } from './member-fields';
import { fullName } from './names';
import { Chosen, PeopleRequest } from './people-request';
import { Person } from './records';

type Request = Partial<PeopleRequest>;

const { Constructs, Permissions } = Constants.Security;

/** Relatives may lie beyond the people that the sender looks after, so reaching them is a right of its own. */
const RIGHT_FOR: Partial<Record<FamilySearchType, string>> = {
  [FamilySearchType.Parents]: Permissions.communicateWzParents,
  [FamilySearchType.Children]: Permissions.communicateWzChildren,
};

/** Texts go out through the service's own page, which costs nothing. */
const TEXT_MESSAGES = { HasSmsIntegration: true, SmsCredit: 0 };

export function textRecipients(call: Call, chosen: Chosen, request: Request) {
  const reachable = recipients(call, chosen, request).filter((person) => person.Mobile && !person.UnsubscribeSms);
  const isShown = readableFields(call)('Mobile');
  return {
    MemberList: reachable.map((person) => ({ ...recipient(call, person), Value: isShown ? person.Mobile : '' })),
    ...TEXT_MESSAGES,
  };
}

export function emailRecipients(call: Call, chosen: Chosen, request: Request) {
  const reachable = recipients(call, chosen, request).filter((person) => person.Email && !person.UnsubscribeEmails);
  return { MembersList: reachable.map((person) => recipient(call, person)), EmailReplyTo: call.churchService.EmailReplyTo };
}

/** Notifications reach people who have an account, by its id. */
export function notificationRecipients(call: Call, chosen: Chosen, request: Request) {
  const accounts = new Map(call.store.all(users).map((user) => [user.MemberId, user.Id]));
  const reachable = recipients(call, chosen, request).filter((person) => accounts.has(person.Id));
  return { UserList: reachable.map((person) => ({ Key: accounts.get(person.Id), Value: nameOf(call, person) })) };
}

export function followUpPeople(call: Call, chosen: Chosen) {
  return chosen.map((person) => ({ Key: person.Id, Value: nameOf(call, person) }));
}

export function invitees(call: Call, chosen: Chosen, { OperationType }: Request) {
  const isByText = OperationType === BulkOperationType.InviteUsersBySms;
  const ids = new Set(chosen.map((person) => person.Id));
  const found = invitablePeople(call, isByText ? InvitationType.Sms : InvitationType.Email)
    .filter((person) => ids.has(person.Id))
    .map((person) => ({ MemberId: person.Id, FullName: nameOf(call, person) }));
  return isByText ? { MemberList: found, ...TEXT_MESSAGES } : found;
}

/** People as the phone's contacts take them. */
export function contactCards(call: Call, chosen: Chosen) {
  const isReadable = readableFields(call);
  return chosen.map(({ Name, Mobile, Telephone, Email, Birthdate, PhotoPath }) => ({
    Name,
    Mobile: isReadable('Mobile') ? Mobile : null,
    Telephone: isReadable('Telephone') ? Telephone : null,
    Email: isReadable('Email') ? Email : '',
    Birthday: isReadable('BirthDate') ? Birthdate : null,
    PhotoFile: isReadable('Photo') ? PhotoPath : null,
  }));
}

export function mapPeople(call: Call, chosen: Chosen) {
  const isReadable = readableFields(call);
  if (!isReadable('Address')) return [];
  return chosen
    .filter(({ Address }) => Address.Latitude || Address.AddressLine || Address.AreaName)
    .map((person) => ({
      MemberId: person.Id,
      FullName: nameOf(call, person),
      PhotoPath: shownPhoto(isReadable('Photo') ? person : {}),
      Latitude: person.Address.Latitude,
      Longitude: person.Address.Longitude,
      FormattedAddress: addressText(person.Address),
    }));
}

/** The people chosen and, for a whole group, its leaders; or the parents or children of their families. */
function recipients(call: Call, chosen: Chosen, request: Request): Readonly<Person>[] {
  const whom = request.CommunicateWith ?? FamilySearchType.All;
  const right = RIGHT_FOR[whom];
  if (right && !call.may(Constructs.Members, right)) throw new NotAllowed();
  return inFamilies(call, [...new Set([...chosen, ...leadersAlong(call, request)])], whom);
}

/** A leader who was unticked is left out like anybody else. */
function leadersAlong(call: Call, request: Request): Readonly<Person>[] {
  const group = groupList(call).find(({ Key }) => Key === request.GroupIdToIncludeLeaders);
  return group && request.SelectAll ? selected(leadersOf(call.store, group.Key), request) : [];
}

/** Recipients who come from elsewhere than the people's records have ids that begin otherwise. */
function recipient(call: Call, person: Readonly<Person>) {
  return { Id: `m-${person.Id}`, FullName: nameOf(call, person) };
}

function nameOf({ churchService }: Call, person: Readonly<Person>): string {
  return fullName(person.Name, churchService);
}
