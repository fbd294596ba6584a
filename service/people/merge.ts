import { Constants } from '@app/core/constants/constants';
import { FamilyRole, MergeDuplicatesFilter } from '@app/core/enums/enums';
import { users } from '../account/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post, postLarge } from '../framework/method';
import { movePersonRecords } from '../framework/person-fields';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { findDuplicates } from './duplicates';
import { isAddressOf } from './entered-email';
import { endIfAlone, keepRelated, relativesOf } from './family';
import { checkOwnFamily, managesProfiles, OPENS_RECORD } from './member-fields';
import { mergedPerson } from './merged-person';
import { fullName } from './names';
import { existingPerson } from './person-methods';
import { people, Person } from './records';
import { recordChanges } from './revisions';

const mayMerge = may(Constants.Security.Constructs.Members, Constants.Security.Permissions.Merge);

const texts = {
  merged: { en: 'People merged: {count}.', ar: 'عدد الأشخاص الذين تم دمجهم: {count}.' },
  same: { en: 'Please choose two different people.', ar: 'من فضلك اختر شخصين مختلفين.' },
  nobodyKept: { en: 'Please choose the person to keep.', ar: 'من فضلك اختر الشخص الذي تريد الاحتفاظ به.' },
  waiting: {
    en: 'One of these people waits for approval. Please accept or decline the request first.',
    ar: 'أحد هؤلاء الأشخاص في انتظار الموافقة. من فضلك اقبل الطلب أو ارفضه أولًا.',
  },
  twoAccounts: {
    en: '{name} is there twice with an account. Please remove one of the accounts first.',
    ar: 'يوجد {name} مرتين بحسابين. من فضلك احذف أحد الحسابين أولًا.',
  },
} satisfies Record<string, Text>;

const search = is.record({
  mergeDuplicatesFilter: is.oneOf(MergeDuplicatesFilter, MergeDuplicatesFilter.All),
  excludeSameFamilyMembers: is.flag,
});
const sentGroups = is.list(is.list(is.record({ Id: is.id, IsSelected: is.flag })), 20_000);

export const mergeMethods: Controller = {
  GetDuplicateMembers: get(mayMerge, (call) => {
    const { mergeDuplicatesFilter, excludeSameFamilyMembers } = call.read(search);
    return findDuplicates(call, mergeDuplicatesFilter, excludeSameFamilyMembers);
  }),

  // The list of a large church's duplicates comes back whole.
  FixDuplicateMembers: postLarge(16, mayMerge, (call) => {
    // A person can stand in several groups, and may be gone by the time a later one is merged.
    const mergedInto = new Map<number, number>();
    const remaining = (id: number): number => (mergedInto.has(id) ? remaining(mergedInto.get(id)!) : id);
    for (const group of call.read(sentGroups)) {
      const kept = group.find((person) => person.IsSelected);
      if (!kept) throw new Refusal(texts.nobodyKept);
      for (const { Id } of group) {
        const [from, to] = [remaining(Id), remaining(kept.Id)];
        if (from === to) continue;
        merge(call, from, to);
        mergedInto.set(from, to);
      }
    }
    return merged(mergedInto.size);
  }),

  FixMergeMemberManually: post(mayMerge, (call) => {
    const { from, to } = call.read(is.record({ from: is.id, to: is.id }));
    if (from === to) throw new Refusal(texts.same);
    merge(call, from, to);
    return merged(1);
  }),
};

const merged = (count: number) => new Success(count, { message: texts.merged, values: { count } });

/** Whatever hung on the one person hangs on the other afterwards. */
export function merge(call: Call, fromId: number, toId: number): void {
  const { store, churchService } = call;
  const [from, to] = [existingPerson(call, fromId), existingPerson(call, toId)];
  const accounts = [from, to].flatMap(({ Id }) => store.naming(users, 'MemberId', Id));
  if (accounts.length > 1) throw new Refusal(texts.twoAccounts, { name: fullName(to.Name, churchService) });
  if (from.IsPendingApproval !== to.IsPendingApproval) throw new Refusal(texts.waiting);
  checkOwnFamily(call, [from, to]);
  // The user will read the other record, too. The office that keeps the profiles says who is who; it need not see gifts.
  const other = accounts[0]?.MemberId === from.Id ? to : from;
  if (accounts[0] && !isAddressOf(accounts[0], other) && !managesProfiles(call)) throw new Refusal(OPENS_RECORD);
  const after: Person = {
    ...mergedPerson(call, to, from),
    ...takeOverFamily(call, to, from),
    LastModifiedOn: call.now.toISOString(),
    LastModifiedById: call.user.MemberId,
  };
  store.save(people, after);
  recordChanges(call, 'update', to, after);
  movePersonRecords(store, from.Id, to.Id);
  store.remove(people, from.Id);
  for (const familyId of new Set([to.FamilyId, from.FamilyId])) {
    if (!familyId) continue;
    if (familyId === after.FamilyId) endIfAlone(call, familyId);
    else keepRelated(call, familyId, after.FamilyId!, [after]);
  }
}

/** Nobody is in two families: where both have relatives, the kept person stays with their own. */
function takeOverFamily(call: Call, kept: Readonly<Person>, gone: Readonly<Person>): Partial<Person> {
  const RelatedFamilyIds = [...new Set([...kept.RelatedFamilyIds, ...gone.RelatedFamilyIds])];
  const isTakenOver =
    gone.FamilyId === kept.FamilyId ? gone.FamilyRole === FamilyRole.Primary : relativesOf(call, kept.FamilyId).length < 2;
  if (!gone.FamilyId || !isTakenOver) return { RelatedFamilyIds };
  return { RelatedFamilyIds, FamilyId: gone.FamilyId, FamilyRole: gone.FamilyRole };
}
