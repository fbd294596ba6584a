import { Constants } from '@app/core/constants/constants';
import { RoleType, ServiceType } from '@app/core/enums/enums';
import { accessTo, mayDo } from '../account/access';
import { roles } from '../account/records';
import { placesOf, withDescendants } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { Election, ElectionChurch, elections } from './records';
import { churchesOf } from './rules';
import { texts } from './texts';

const { Constructs, Permissions } = Constants.Security;

const OF_OTHER_CHURCHES: Text = {
  en: 'This election is also held in other churches. Only the diocese can change it.',
  ar: 'تُجرى هذه الانتخابات في كنائس أخرى أيضًا، ولا يمكن تعديلها إلا من الإيبارشية.',
};

/** A diocese's staff reach its churches. A ministry's reach the church above only with the same right there. */
export function churchesInReach(call: Call, permission: string = Permissions.Read): Readonly<ChurchService>[] {
  const { store, churchService } = call;
  if (churchService.ServiceType === ServiceType.Diocese) {
    return withDescendants(store, churchService).filter(({ ServiceType: type }) => type === ServiceType.Church);
  }
  const church = placesOf(store, churchService).at(-1) ?? churchService;
  const role = accessTo(store, call.user, church, false)?.role;
  return role && mayDo(role, Constructs.Election, permission) ? [church] : [];
}

export function heldInReach(call: Call, electionId: number, permission?: string): Readonly<ElectionChurch>[] {
  const { store, access, user } = call;
  const reached = churchesInReach(call, permission).map(({ Id }) => Id);
  // Some see elections only as an admin of them.
  const seesAll = mayDo(store.get(roles, access!.role.Id)!, Constructs.Election, Permissions.Read);
  return churchesOf(store, electionId).filter(
    ({ ChurchId, AdminIds }) => reached.includes(ChurchId) && (seesAll || AdminIds.includes(user.MemberId)),
  );
}

export function electionsInReach(call: Call): Readonly<Election>[] {
  const isOfDiocese = call.churchService.ServiceType === ServiceType.Diocese;
  return call.records(elections).filter(({ Id }) => isOfDiocese || heldInReach(call, Id).length > 0);
}

export function electionToRead(call: Call, id: number): Readonly<Election> {
  const election = electionsInReach(call).find(({ Id }) => Id === id);
  if (!election) throw new Refusal(texts.notFound);
  return election;
}

export function electionToChange(call: Call, id: number): Readonly<Election> {
  const election = electionToRead(call, id);
  const existing = churchesOf(call.store, id).filter(({ ChurchId }) => call.store.get(churchServices, ChurchId));
  if (heldInReach(call, id, Permissions.Edit).length < existing.length) throw new Refusal(OF_OTHER_CHURCHES);
  return election;
}

/** The election in the church named or, without one, in the first that the caller reaches. */
export function electionInChurch(call: Call, electionId: number, churchId: number) {
  const election = electionToRead(call, electionId);
  const held = heldInReach(call, electionId).find(({ ChurchId }) => !churchId || ChurchId === churchId);
  if (!held) throw new Refusal(texts.notFound);
  return { election, held };
}

/** Of a group leader, even one with a right to elections, the contact details of other groups stay hidden. */
export function mayContact(call: Call, personId: number): boolean {
  return call.access!.role.RoleType !== RoleType.GroupLeader || !!call.findPerson(personId);
}
