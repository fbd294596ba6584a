import { Constants } from '@app/core/constants/constants';
import { MergeDuplicatesFilter } from '@app/core/enums/enums';
import { isSelfRegistered } from '../account/access-log';
import { users } from '../account/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post, postLarge } from '../framework/method';
import { movePersonRecords } from '../framework/person-fields';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { findDuplicates, mayBeSame } from './duplicates';
import { isAddressOf } from './entered-email';
import { mergeFamilies, relativesOf, withRelatives } from './family';
import { checkOwnFamily, checkWaiting, managesProfiles, OPENS_RECORD } from './member-fields';
import { mergedPerson } from './merged-person';
import { fullName } from './names';
import { existingPerson } from './person-methods';
import { people, Person } from './records';
import { changesOfFamilies, hasChanges, recordRevision } from './revisions';

const mayMerge = may(Constants.Security.Constructs.Members, Constants.Security.Permissions.Merge);

const texts = {
  alone: {
    en: 'In no family now: {names}. If some of them belong together, please add them to one family.',
    ar: 'بلا أسرة الآن: {names}. إذا كان بعضهم ينتمون معًا، من فضلك أضفهم إلى أسرة واحدة.',
  },
  same: { en: 'Please choose two different people.', ar: 'من فضلك اختر شخصين مختلفين.' },
  nobodyKept: { en: 'Please choose the person to keep.', ar: 'من فضلك اختر الشخص الذي تريد الاحتفاظ به.' },
  twoAccounts: {
    en: '{name} is there twice with an account. Please remove one of the accounts first.',
    ar: 'يوجد {name} مرتين بحسابين. من فضلك احذف أحد الحسابين أولًا.',
  },
  newAccount: {
    en: '{name} has an account with an address that nobody has checked. Please remove the account first, and invite this person after merging.',
    ar: 'لدى {name} حساب ببريد إلكتروني لم يتحقق منه أحد. من فضلك احذف الحساب أولًا، ثم ادعُ هذا الشخص بعد الدمج.',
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
    const met: number[] = [];
    const remaining = (id: number): number => (mergedInto.has(id) ? remaining(mergedInto.get(id)!) : id);
    for (const group of call.read(sentGroups)) {
      const kept = group.find((person) => person.IsSelected);
      if (!kept) throw new Refusal(texts.nobodyKept);
      for (const { Id } of group) {
        const [from, to] = [remaining(Id), remaining(kept.Id)];
        if (from === to || !mayBeSame(existingPerson(call, from), existingPerson(call, to))) continue;
        met.push(...merge(call, from, to));
        mergedInto.set(from, to);
      }
    }
    return merged(call, met);
  }),

  FixMergeMemberManually: post(mayMerge, (call) => {
    const { from, to } = call.read(is.record({ from: is.id, to: is.id }));
    if (from === to) throw new Refusal(texts.same);
    return merged(call, merge(call, from, to));
  }),
};

/** The page itself tells that it is done. */
function merged(call: Call, met: readonly number[]): Success {
  const names = namesWithoutFamily(call, met);
  return new Success(null, names ? { message: texts.alone, values: { names } } : {});
}

/** Of these people, once everything is merged. */
export function namesWithoutFamily(call: Call, ids: readonly number[]): string {
  return [...new Set(ids)]
    .flatMap((id) => call.store.get(people, id) ?? [])
    .filter(({ FamilyId }) => relativesOf(call, FamilyId).length < 2)
    .map(({ Name }) => fullName(Name, call.churchService))
    .join(', ');
}

/** Whatever hung on the one person hangs on the other afterwards. Gives the ids of all whom it found in the two families. */
export function merge(call: Call, fromId: number, toId: number): number[] {
  const { store, churchService } = call;
  const [from, to] = [existingPerson(call, fromId), existingPerson(call, toId)];
  const accounts = [from, to].flatMap(({ Id }) => store.naming(users, 'MemberId', Id));
  if (accounts.length > 1) throw new Refusal(texts.twoAccounts, { name: fullName(to.Name, churchService) });
  checkWaiting([from, to]);
  checkOwnFamily(call, [from, to]);
  // The user will read the other record, too. The office that keeps the profiles says who is who; it need not see gifts.
  const [owner, other] = accounts[0]?.MemberId === from.Id ? [from, to] : [to, from];
  if (accounts[0] && !isAddressOf(accounts[0], other)) {
    // Whom the office has invited, it has answered for.
    const isSelfOpened = isSelfRegistered(store, owner.Id);
    if (isSelfOpened && accounts[0].Email === owner.NewcomersEmail && other.CreatedOn < owner.CreatedOn)
      throw new Refusal(texts.newAccount, { name: fullName(owner.Name, churchService) });
    if (!managesProfiles(call)) throw new Refusal(OPENS_RECORD);
  }
  const before = withRelatives(call, [to, from]);
  const after: Person = {
    ...mergedPerson(call, to, from),
    // With an account stays what is known about its address.
    NewcomersEmail: owner.NewcomersEmail ?? (to.Email ? to : from).NewcomersEmail,
    LastModifiedOn: call.now.toISOString(),
    LastModifiedById: call.user.MemberId,
  };
  store.save(people, after);
  movePersonRecords(store, from.Id, to.Id);
  store.remove(people, from.Id);
  mergeFamilies(call, to, from);
  const [own, ...others] = changesOfFamilies(
    call,
    before,
    before.flatMap(({ Id }) => store.get(people, Id) ?? []),
  );
  recordRevision(call, 'check', [own, ...others.filter(hasChanges)]);
  return before.length > 2 ? before.map(({ Id }) => Id) : [];
}
