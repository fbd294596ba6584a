import { Constants } from '@app/core/constants/constants';
import { RoleType, ServiceType } from '@app/core/enums/enums';
import { Access, accessTo, isOwner, mayDo, servicesOf } from '../account/access';
import { mayLockOut } from '../account/granting';
import { Role } from '../account/records';
import { accountOf, placesOf, withDescendants } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { groupList } from './choice-lists';
import { eraseWhenDue } from './deleted-people';
import { fieldConfigurations, isOfContacts } from './member-fields';
import { belongingTo, followHome } from './moved-home';
import { argumentsOf, Chosen, PeopleRequest } from './people-request';
import { people, Person } from './records';
import { changesOf, recordRevision, RevisionAction } from './revisions';

type Changes = (person: Readonly<Person>) => Partial<Person>;
type Request = Partial<PeopleRequest>;
type Place = Readonly<ChurchService>;

enum GroupsOperation {
  Add = 1,
  Remove = 2,
}

const targetArguments = is.record({ churchServiceId: is.id, churchServiceGroupId: is.id });
const groupArguments = is.record({ groupsIds: is.ids, manageOptions: is.oneOf(GroupsOperation, GroupsOperation.Add) });

const { Constructs, Permissions } = Constants.Security;
const { maxRecordsCountToDelete } = Constants.Grid;

const texts = {
  changed: { en: 'People changed: {count}.', ar: 'عدد الأشخاص الذين تم تعديلهم: {count}.' },
  archived: { en: 'People archived: {count}.', ar: 'عدد الأشخاص الذين تمت أرشفتهم: {count}.' },
  restored: { en: 'People restored: {count}.', ar: 'عدد الأشخاص الذين تمت استعادتهم: {count}.' },
  deleted: { en: 'People deleted: {count}.', ar: 'عدد الأشخاص الذين تم حذفهم: {count}.' },
  onlyRemoved: {
    en: 'People taken out of this church: {count}. They also belong to another church and stay there.',
    ar: 'عدد من تمت إزالتهم من هذه الكنيسة: {count}. ينتمون أيضًا إلى كنيسة أخرى ويظلون فيها.',
  },
  someRemoved: {
    en: 'People deleted: {count}. Only taken out of this church, as they also belong to another one: {removed}.',
    ar: 'عدد من تم حذفهم: {count}. عدد من أزيلوا من هذه الكنيسة فقط لأنهم ينتمون إلى كنيسة أخرى: {removed}.',
  },
  notYourself: {
    en: 'You cannot delete yourself or the owner of the account.',
    ar: 'لا يمكنك حذف نفسك أو مالك الحساب.',
  },
  noGroup: { en: 'Please choose a group.', ar: 'من فضلك اختر مجموعة.' },
  notFromAccount: {
    en: 'People can be removed from a ministry, not from the account.',
    ar: 'يمكن إزالة الأشخاص من خدمة فرعية وليس من الحساب.',
  },
} satisfies Record<string, Text>;

/** Changes people as one action of the user. */
export function changePeople(
  call: Call,
  chosen: Chosen,
  action: RevisionAction,
  changes: Changes,
  message: Text = texts.changed,
): Success {
  const LastModifiedOn = call.now.toISOString();
  const changed = chosen.map((before) => {
    const after = { ...before, ...changes(before), LastModifiedOn, LastModifiedById: call.user.MemberId };
    call.store.save(people, after);
    followHome(call, before, after);
    return changesOf(call, before, after);
  });
  recordRevision(call, action, changed);
  return new Success(chosen.length, { message, values: { count: chosen.length } });
}

export const archive = (call: Call, chosen: Chosen) =>
  changePeople(call, chosen, 'archive', () => ({ IsArchived: true }), texts.archived);
export const restore = (call: Call, chosen: Chosen) =>
  changePeople(call, chosen, 'restore', () => ({ IsArchived: false, IsDeleted: false }), texts.restored);

/**
 * Deletes at most as many people as one request may; whoever is deleted can be restored for a while. Who belongs to another
 * church, too, is only taken out of this one.
 */
export function deletePeople(call: Call, chosen: Chosen): Success {
  const [shared, own] = [true, false].map((isShared) => chosen.filter((person) => isOfOthers(call, person) === isShared));
  if (shared.length === 0) return deleteOwn(call, own);
  const removed = removeFromService(call, shared);
  if (own.length === 0) return new Success(true, { message: texts.onlyRemoved, values: { count: shared.length } });
  deleteOwn(call, own);
  return new Success(removed.data, { message: texts.someRemoved, values: { count: own.length, removed: shared.length } });
}

function isOfOthers({ store, churchService }: Call, { ChurchServiceIds }: Readonly<Person>): boolean {
  const church = placesOf(store, churchService).at(-1)!;
  const own = withDescendants(store, church).map(({ Id }) => Id);
  return ChurchServiceIds.some((id) => !own.includes(id) && store.get(churchServices, id)?.ServiceType === ServiceType.Church);
}

function deleteOwn(call: Call, chosen: Chosen): Success {
  const others = chosen.filter((person) => mayBeDeleted(call, person));
  if (others.length === 0) throw new Refusal(texts.notYourself);
  const deletable = others.filter(({ Id }) => mayLockOut(call, Id)).slice(0, maxRecordsCountToDelete);
  if (deletable.length === 0) throw new NotAllowed();
  const answer = changePeople(call, deletable, 'delete', () => ({ IsDeleted: true }), texts.deleted);
  eraseWhenDue(call, deletable);
  return answer;
}

export function mayBeDeleted({ store, user }: Call, person: Readonly<Person>): boolean {
  return person.Id !== user.MemberId && !isOwner(store, person.Id);
}

/** Takes people out of the church service and all below it; they stay people of the account. */
export function removeFromService(call: Call, chosen: Chosen): Success {
  const { store, churchService } = call;
  if (!churchService.ParentId) throw new Refusal(texts.notFromAccount);
  const places = withDescendants(store, churchService).map((place) => place.Id);
  return changePeople(call, chosen.slice(0, maxRecordsCountToDelete), 'update', (person) =>
    inServices(
      call,
      person,
      person.ChurchServiceIds.filter((id) => !places.includes(id)),
    ),
  );
}

export function copy(call: Call, chosen: Chosen, request: Request): Success {
  const { service, groupIds } = target(call, request);
  return changePeople(call, chosen, 'update', (person) => addedTo(call, person, service, groupIds));
}

export function move(call: Call, chosen: Chosen, request: Request): Success {
  const { service, groupIds } = target(call, request);
  return changePeople(call, chosen, 'update', (person) => movedTo(call, person, call.churchService, service, groupIds));
}

/** Leaves one church service with all below it for another. The diocese still knows whoever goes to one of its churches. */
export function movedTo(call: Call, person: Readonly<Person>, from: Place, to: Place, groupIds: number[]): Partial<Person> {
  const GroupIds = union(person.GroupIds, groupIds);
  if (from.Id === to.Id) return { GroupIds };
  const left = withDescendants(call.store, from).map((place) => place.Id);
  // Who goes from a church to one of its ministries doesn't leave the church, and so none of its other ministries.
  if (from.ServiceType !== ServiceType.Diocese && left.includes(to.Id)) return addedTo(call, person, to, groupIds);
  const joined = placesOf(call.store, to).map((place) => place.Id);
  const remaining = person.ChurchServiceIds.filter((id) => id === person.AccountId || !left.includes(id));
  return inServices(call, { ...person, GroupIds }, union(joined.toReversed(), remaining));
}

/** A person of a ministry belongs to its church, too. */
export function addedTo(
  { store }: Call,
  person: Readonly<Person>,
  service: Readonly<ChurchService>,
  groupIds: number[],
): Partial<Person> {
  const joined = placesOf(store, service).map((place) => place.Id);
  const GroupIds = union(person.GroupIds, groupIds);
  return belongingTo(store, { ...person, GroupIds }, union(person.ChurchServiceIds, joined));
}

export function manageGroups(call: Call, chosen: Chosen, request: Request): Success {
  const { groupsIds, manageOptions } = argumentsOf(request, groupArguments);
  const offered = new Set(groupList(call).map((group) => group.Key));
  const ids = groupsIds.filter((id) => offered.has(id));
  if (ids.length === 0) throw new Refusal(texts.noGroup);
  const isRemoval = manageOptions === GroupsOperation.Remove;
  // Only members join groups, and only who is in one of them leaves.
  const concerned = chosen.filter((person) => (isRemoval ? person.GroupIds.some((id) => ids.includes(id)) : !person.IsContact));
  return changePeople(call, concerned, 'update', ({ GroupIds }) => ({
    GroupIds: isRemoval ? GroupIds.filter((id) => !ids.includes(id)) : union(GroupIds, ids),
  }));
}

/** Whoever looks after contacts reads how to reach them, so they make none of people of whom they may not read it. */
export function convertToContact(call: Call, chosen: Chosen): Success {
  const fields = fieldConfigurations(call.store, call.churchService, call.access!.role);
  if (!fields.filter(isOfContacts).every(({ CanRead }) => CanRead)) throw new NotAllowed();
  return convert(call, chosen, true);
}

export const convertToMember = (call: Call, chosen: Chosen) => convert(call, chosen, false);

function convert(call: Call, chosen: Chosen, IsContact: boolean): Success {
  const others = chosen.filter((person) => person.IsContact !== IsContact);
  return changePeople(call, others, 'update', () => ({ IsContact }));
}

/** Nobody is left without any church service. */
function inServices({ store }: Call, person: Readonly<Person>, serviceIds: number[]): Partial<Person> {
  return belongingTo(store, person, serviceIds.length > 0 ? serviceIds : [person.AccountId]);
}

/** The account's other church services where the user may add people, but none where they would read more of them than here. */
export function targetServices({ store, user, churchService, access }: Call): Access[] {
  const fieldsOf = (role: Readonly<Role>) => fieldConfigurations(store, churchService, role);
  const here = fieldsOf(access!.role);
  const ofAccount = withDescendants(store, accountOf(store, churchService));
  return servicesOf(store, user)
    .filter((service) => service !== churchService && ofAccount.includes(service))
    .map((service) => accessTo(store, user, service, false)!)
    .filter(({ role }) => mayDo(role, Constructs.Members, Permissions.Add))
    .filter(({ role }) => fieldsOf(role).every(({ CanRead }, index) => !CanRead || here[index].CanRead));
}

function target(call: Call, request: Request): { service: Readonly<ChurchService>; groupIds: number[] } {
  const { churchServiceId, churchServiceGroupId } = argumentsOf(request, targetArguments);
  const there = targetServices(call).find((access) => access.churchService.Id === churchServiceId);
  if (!there) throw new NotAllowed();
  const group = groupList(call, there.churchService.Id).find(({ Key }) => Key === churchServiceGroupId);
  if (!group && (churchServiceGroupId || there.role.RoleType === RoleType.GroupLeader)) throw new Refusal(texts.noGroup);
  return { service: there.churchService, groupIds: group ? [group.Key] : [] };
}

function union(stored: number[], added: number[]): number[] {
  return [...new Set([...stored, ...added])];
}
