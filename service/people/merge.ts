import { Constants } from '@app/core/constants/constants';
import { MergeDuplicatesFilter } from '@app/core/enums/enums';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { followUps } from '../follow-up/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post } from '../framework/method';
import { Kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { shownPhoto } from '../shared/photo';
import { leave, relativesOf } from './family';
import { homeChurchChanges } from './home-church';
import { fullName } from './names';
import { notes } from './notes';
import { existingPerson } from './person-methods';
import { people, Person } from './records';
import { recordChanges } from './revisions';
import { currentPeople } from './scope';
import { cleanName } from './search';

type Key = (person: Readonly<Person>) => string;

interface Duplicate {
  Id: number;
  /** The one to keep. */
  IsSelected: boolean;
}

const mayMerge = may(Constants.Security.Constructs.Members, Constants.Security.Permissions.Merge);

const texts = {
  merged: { en: 'People merged: {count}.', ar: 'عدد الأشخاص الذين تم دمجهم: {count}.' },
  same: { en: 'Please choose two different people.', ar: 'من فضلك اختر شخصين مختلفين.' },
  twoAccounts: {
    en: '{name} is there twice with an account. Please remove one of the accounts first.',
    ar: '{name} مسجل مرتين بحسابين. من فضلك احذف أحد الحسابين أولًا.',
  },
} satisfies Record<string, Text>;

/** What makes two people the same; an empty text makes none. */
const keys: Record<Exclude<MergeDuplicatesFilter, MergeDuplicatesFilter.All>, (call: Call) => Key> = {
  [MergeDuplicatesFilter.Name]: (call) => (person) => cleanName(person, call.churchService),
  [MergeDuplicatesFilter.Email]: () => (person) => person.Email.toLowerCase(),
  [MergeDuplicatesFilter.Mobile]: () => (person) => (person.Mobile ?? '').replace(/\D/g, ''),
  [MergeDuplicatesFilter.SSN]: () => (person) => person.SSN,
};

/** What families share without being the same person. */
const SHARED = [MergeDuplicatesFilter.Email, MergeDuplicatesFilter.Mobile];

/** Every record that names a person; what belonged to the person removed goes over to the one kept. */
const references = [
  reference(users, 'MemberId'),
  reference(notes, 'MemberId'),
  reference(followUps, 'MemberId'),
  reference(followUps, 'FollowerId'),
  reference(homeChurchChanges, 'MemberId'),
];

export const mergeMethods: Controller = {
  GetDuplicateMembers: get(mayMerge, (call) => {
    const criterion = call.number('mergeDuplicatesFilter') as MergeDuplicatesFilter;
    const criteria = criterion === MergeDuplicatesFilter.All ? Object.keys(keys).map(Number) : [criterion];
    const seen = new Set<string>();
    return criteria
      .flatMap((one) => duplicates(call, one as keyof typeof keys))
      .filter(({ Value }) => {
        const members = Value.map((person) => person.Id).join();
        return !seen.has(members) && seen.add(members);
      });
  }),

  FixDuplicateMembers: post(mayMerge, (call) => {
    let count = 0;
    for (const group of call.list<Duplicate[]>()) {
      const kept = group.find((person) => person.IsSelected);
      for (const { Id } of group) if (kept && Id !== kept.Id) count += merge(call, Id, kept.Id);
    }
    return new Success(count, { message: texts.merged, values: { count } });
  }),

  FixMergeMemberManually: post(mayMerge, (call) => {
    const { from, to } = call.sent<{ from: number; to: number }>();
    const count = merge(call, Number(from), Number(to));
    return new Success(count, { message: texts.merged, values: { count } });
  }),
};

function duplicates(call: Call, criterion: keyof typeof keys) {
  const keyOf = keys[criterion](call);
  const isOnePerFamily = SHARED.includes(criterion) && call.flag('excludeSameFamilyMembers');
  const groups = Map.groupBy(currentPeople(call.store, call.access!), keyOf);
  return [...groups]
    .map(([Key, group]) => ({ Key, group: isOnePerFamily ? onePerFamily(group) : group }))
    .filter(({ Key, group }) => Key !== '' && group.length > 1)
    .map(({ Key, group }) => ({ Key, Value: shownGroup(call, group) }));
}

function onePerFamily(group: Readonly<Person>[]): Readonly<Person>[] {
  return group.filter(
    (person, index) => !person.FamilyId || group.findIndex((one) => one.FamilyId === person.FamilyId) === index,
  );
}

/** Proposes to keep the one with an account, else the one changed last. */
function shownGroup(call: Call, group: Readonly<Person>[]) {
  const { store, churchService } = call;
  const isUser = (person: Readonly<Person>) => store.find(users, (user) => user.MemberId === person.Id) !== undefined;
  const newest = group.toSorted((a, b) => b.LastModifiedOn.localeCompare(a.LastModifiedOn))[0];
  const kept = group.find(isUser) ?? newest;
  return group.map((person) => ({
    Id: person.Id,
    IsSelected: person === kept,
    PhotoPath: shownPhoto(person),
    LastUpdatedOn: person.LastModifiedOn,
    ChurchesNames: person.ChurchServiceIds.map((id) => store.get(churchServices, id)?.Name ?? '').join(', '),
    Text: [fullName(person.Name, churchService), person.Mobile].filter(Boolean).join(' - '),
    Email: person.Email,
    IsUser: isUser(person),
    FamilyMembersCount: relativesOf(call, person.FamilyId).length,
  }));
}

function merge(call: Call, fromId: number, toId: number): number {
  const { store } = call;
  if (fromId === toId) throw new Refusal(texts.same);
  const [from, to] = [existingPerson(call, fromId), existingPerson(call, toId)];
  const accounts = store.all(users).filter((user) => user.MemberId === from.Id || user.MemberId === to.Id);
  if (accounts.length > 1) throw new Refusal(texts.twoAccounts, { name: fullName(to.Name, call.churchService) });
  for (const move of references) move(call, from.Id, to.Id);
  const merged: Person = {
    ...to,
    ChurchServiceIds: [...new Set([...to.ChurchServiceIds, ...from.ChurchServiceIds])],
    GroupIds: [...new Set([...to.GroupIds, ...from.GroupIds])],
    Mobile: to.Mobile || from.Mobile,
    Telephone: to.Telephone || from.Telephone,
    Email: to.Email || from.Email,
    Birthdate: to.Birthdate || from.Birthdate,
    PhotoPath: to.PhotoPath || from.PhotoPath,
    SSN: to.SSN || from.SSN,
    ...(to.FamilyId === null && { FamilyId: from.FamilyId, FamilyRole: from.FamilyRole }),
  };
  store.save(people, merged);
  recordChanges(call, 'update', to, merged);
  leave(call, from);
  store.remove(people, from.Id);
  return 1;
}

function reference<T extends Stored>(kind: Kind<T>, key: keyof T) {
  return ({ store }: Call, from: number, to: number): void => {
    for (const record of store.all(kind)) if (record[key] === from) store.save(kind, { ...record, [key]: to });
  };
}
