import { BulkOperationType, InvitationType } from '@app/core/enums/enums';
import { invitablePeople, invitee } from '../account/user-management';
import { MessageOperation, recipientsAnswer } from '../communication/recipients';
import { creditOf } from '../communication/text-credit';
import { Call } from '../framework/call';
import { selected } from '../framework/lists';
import { shownPhoto } from '../shared/photo';
import { addressText } from './address-text';
import { groupList } from './choice-lists';
import { leadersOf } from './group-leaders';
import { readableFields } from './member-fields';
import { fullName } from './names';
import { Chosen, PeopleRequest } from './people-request';
import { Person } from './records';

type Request = Partial<PeopleRequest>;

/** A message reaches the people chosen, or their relatives, and for a whole group its leaders themselves. */
export function messageRecipients(call: Call, chosen: Chosen, request: Request) {
  const leaders = leadersAlong(call, request);
  return recipientsAnswer(call, request.OperationType as MessageOperation, chosen, request.CommunicateWith, leaders);
}

export function followUpPeople(call: Call, chosen: Chosen) {
  return chosen.map((person) => ({ Key: person.Id, Value: nameOf(call, person) }));
}

export function invitees(call: Call, chosen: Chosen, { OperationType }: Request) {
  const isByText = OperationType === BulkOperationType.InviteUsersBySms;
  const channel = isByText ? InvitationType.Sms : InvitationType.Email;
  const ids = new Set(chosen.map((person) => person.Id));
  const found = invitablePeople(call, channel)
    .filter((person) => ids.has(person.Id))
    .map((person) => invitee(call, person, channel));
  return isByText ? { MemberList: found, ...creditOf(call) } : found;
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

/** A leader who was unticked or archived is left out like anybody else. */
function leadersAlong(call: Call, request: Request): Readonly<Person>[] {
  const group = groupList(call).find(({ Key }) => Key === request.GroupIdToIncludeLeaders);
  if (!group || !request.SelectAll) return [];
  const leaders = leadersOf(call.store, group.Key).filter(({ IsArchived }) => !IsArchived);
  return selected(leaders, request);
}

function nameOf({ churchService }: Call, person: Readonly<Person>): string {
  return fullName(person.Name, churchService);
}
