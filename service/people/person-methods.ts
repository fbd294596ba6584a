import { Constants } from '@app/core/constants/constants';
import { ArchiveOption } from '@app/core/enums/enums';
import { inviteAgain } from '../account/user-management';
import { placesOf } from '../admin/hierarchy';
import { checkInNewPerson } from '../attendance/door.controller';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { page } from '../framework/lists';
import { anyone, Controller, either, get, getOrPost, may, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { accountManagement } from './account-management';
import { groupList } from './choice-lists';
import { fixedItems } from './family';
import { availableHomeChurches, changeHomeChurch, homeChurchHistory, homeChurchReport, homeChurchRequest } from './home-church';
import { addedTo, archive, changePeople, deletePeople, removeFromService, restore } from './list-changes';
import { memberVm, newMemberVm } from './member-record';
import { fullName } from './names';
import { people, Person } from './records';
import { createPerson, updatePerson } from './save-person';
import { isInScope, mayBringIn } from './scope';
import { sentPerson } from './sent-person';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  saved: { en: 'The person was saved.', ar: 'تم حفظ بيانات الشخص.' },
  added: { en: 'People added: {count}.', ar: 'عدد الأشخاص الذين تمت إضافتهم: {count}.' },
  notFound: { en: 'This person was not found.', ar: 'لم يتم العثور على هذا الشخص.' },
} satisfies Record<string, Text>;

const members = (...permissions: string[]) => may(Constructs.Members, ...permissions);
const mayDelete = members(Permissions.Delete);

/** What staff do with one person. */
export const personMethods: Controller = {
  // The registration page and the member area start new people here, too.
  New: get(anyone, (call) => newMemberVm(call, call.number('cityId'))),

  Edit: get(members(Permissions.Read), (call) => {
    const person = findPerson(call, call.id);
    if (!person) return newMemberVm(call);
    const { Model, ...lists } = memberVm(call, person);
    return { ...lists, Model: { ...Model, FamilyMembers: fixedItems(call, Model.FamilyMembers) } };
  }),

  MemberDashboard: get(members(Permissions.Read), (call) => {
    const person = findPerson(call, call.id);
    if (!person) return newMemberVm(call);
    return {
      ...memberVm(call, person),
      UserManagementData: accountManagement(call, person),
      IsAllowedToBeRemoved: mayDelete(call) && call.churchService.ParentId !== null && person.ChurchServiceIds.length > 1,
      IsAllowedToEditProfileDueToSelectedMemberRole: true,
    };
  }),

  Create: post(members(Permissions.Add), (call) => {
    const person = createPerson(call, { ...call.read(sentPerson), IsContact: false });
    const named = { Key: person.Id, Value: fullName(person.Name, call.churchService) };
    return new Success(checkInNewPerson(call, person) ?? named, { message: texts.saved });
  }),

  Update: post(members(Permissions.Edit), (call) => {
    const sent = call.read(sentPerson);
    const stored = existingPerson(call, sent.Id ?? 0);
    const person = updatePerson(call, sent, stored, 'staff');
    if (person.Email !== stored.Email) inviteAgain(call, person);
    return new Success(fullName(person.Name, call.churchService), { message: texts.saved });
  }),

  Delete: getOrPost(mayDelete, (call) => deletePeople(call, [existingPerson(call)])),
  Remove: getOrPost(mayDelete, (call) => removeFromService(call, [existingPerson(call)])),

  ToggleArchiveMember: post(members(Permissions.Archive), (call) => {
    const { Id, Option } = call.read(is.record({ Id: is.id, Option: is.oneOf(ArchiveOption, ArchiveOption.Archive) }));
    const person = existingPerson(call, Id);
    return Option === ArchiveOption.Restore ? restore(call, [person]) : archive(call, [person]);
  }),

  RestoreDeletedMember: post(members(Permissions.Archive, Permissions.Delete), (call) =>
    changePeople(call, [existingPerson(call)], 'restore', () => ({ IsDeleted: false })),
  ),

  /** Brings people of the account's other church services into this one. */
  CopyMembersToCurrentChurchService: post(
    either(members(Permissions.Add), may(Constructs.Ministry, Permissions.AddMembers)),
    (call) => {
      const { MemberIds, GroupIds } = call.read(is.record({ MemberIds: is.ids, GroupIds: is.ids }));
      const groupIds = groupList(call)
        .map((group) => group.Key)
        .filter((id) => GroupIds.includes(id));
      const wanted = new Set(MemberIds);
      const chosen = call.store.all(people).filter((person) => wanted.has(person.Id) && mayJoin(call, person));
      // Archived people are offered too, and come back with this.
      const change = (person: Readonly<Person>) => ({
        ...addedTo(call, person, call.churchService, groupIds),
        IsArchived: false,
      });
      return changePeople(call, chosen, 'update', change, texts.added);
    },
  ),

  // Members change their own church, too.
  GetMemberAvailableHomeChurches: get(signedIn, (call) => {
    const id = call.number('memberId');
    return availableHomeChurches(call, members(Permissions.Read)(call) ? existingPerson(call, id) : call.ownPerson(id));
  }),
  GetMemberHomeChurchHistory: get(members(Permissions.Read), (call) =>
    homeChurchHistory(call, existingPerson(call, call.number('memberId')).Id),
  ),
  GetHomeChurchHistoryReport: get(members(Permissions.Reports), (call) =>
    page(homeChurchReport(call), call.read(is.listRequest)),
  ),
  ChangeMemberHomeChurch: post(members(Permissions.Edit), (call) => {
    const request = call.read(homeChurchRequest);
    return changeHomeChurch(call, existingPerson(call, request.MemberId), request);
  }),
};

/** Whoever is in the church service already but hidden from a group leader isn't the leader's to take into a group. */
function mayJoin(call: Call, person: Readonly<Person>): boolean {
  if (person.AccountId !== call.accountId || person.IsDeleted || person.IsPendingApproval) return false;
  if (mayBringIn(call.access!) || isInScope(person, call.access!)) return true;
  const isAbove = placesOf(call.store, call.churchService).some((place) => person.ChurchServiceIds.includes(place.Id));
  return isAbove && !person.ChurchServiceIds.includes(call.churchService.Id);
}

/** The person, if the user may see them. Who may restore people sees deleted ones. */
export function findPerson(call: Call, id: number): Readonly<Person> | undefined {
  const person = call.store.get(people, id);
  if (!person || !isInScope(person, call.access!)) return undefined;
  return person.IsDeleted && !members(Permissions.Archive, Permissions.Delete)(call) ? undefined : person;
}

export function existingPerson(call: Call, id = call.id): Readonly<Person> {
  const person = findPerson(call, id);
  if (!person) throw new Refusal(texts.notFound);
  return person;
}
