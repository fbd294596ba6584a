import { FamilyRole, Gender, MergeDuplicatesFilter } from '@app/core/enums/enums';
import { plainText } from '@app/core/utilities/spelling.utility';
import type { DuplicateMemberVm, DuplicatesVm } from '@app/people/merge/duplicate-member-vm';
import { users } from '../account/records';
import { knownServices } from '../admin/known-services';
import { Call } from '../framework/call';
import { shownPhoto } from '../shared/photo';
import { familiesOf, roleText } from './family';
import { SystemField } from './field-parts';
import { wordedText } from './field-text';
import { readableFields } from './member-fields';
import { accentsOf, fullName, isolated } from './names';
import { Chosen } from './people-request';
import { Person } from './records';
import { currentPeople } from './scope';
import { cleanName } from './search';

interface Criterion {
  filter: MergeDuplicatesFilter;
  /** Who may not read the field can't search by it. */
  field?: SystemField;
  /** What makes two people the same; an empty text makes none. */
  key: (person: Readonly<Person>, call: Call) => string;
  title: (person: Readonly<Person>, call: Call) => string;
  /** Relatives share it without being the same person. */
  isShared?: true;
}

const CRITERIA: Criterion[] = [
  {
    filter: MergeDuplicatesFilter.Name,
    // A phone writes O’Brien where a keyboard writes O'Brien. An accent may tell two relatives apart, such as Dung and Dũng.
    key: (person, call) => plainText(cleanName(person, call.churchService)) + accentsOf(cleanName(person, call.churchService)),
    title: ({ Name }, call) => fullName(Name, call.churchService),
  },
  {
    filter: MergeDuplicatesFilter.Email,
    field: 'Email',
    key: ({ Email }) => Email.toLowerCase(),
    title: ({ Email }) => Email,
    isShared: true,
  },
  {
    filter: MergeDuplicatesFilter.Mobile,
    field: 'Mobile',
    // Nobody's number is one digit alone, as in "000 000 0000", also behind a country's code.
    key: ({ Mobile }) => (Mobile ?? '').replace(/\D/g, '').replace(/^(\d{1,3}(?=\d{7}))?(\d)\2*$/, ''),
    title: ({ Mobile }) => Mobile!,
    isShared: true,
  },
  { filter: MergeDuplicatesFilter.SSN, field: 'SSN', key: ({ SSN }) => SSN, title: ({ SSN }) => SSN },
];

/** What more households have is the office's mailbox or number. Who is there twice is found by name. */
const MOST_SHARING = 5;

/** The groups of people who may be the same. People who agree in several things make one group. */
export function findDuplicates(call: Call, filter: MergeDuplicatesFilter, excludesRelatives: boolean): DuplicatesVm[] {
  const everybody = currentPeople(call.store, call.access!);
  const isReadable = readableFields(call);
  const shown = shownGroup(call, everybody);
  const found = new Map<string, DuplicatesVm>();
  for (const criterion of CRITERIA) {
    if (filter !== MergeDuplicatesFilter.All && filter !== criterion.filter) continue;
    if (criterion.field && !isReadable(criterion.field)) continue;
    for (const [key, alike] of Map.groupBy(everybody, (person) => criterion.key(person, call))) {
      if (!key || (criterion.isShared && onePerFamily(alike).length > MOST_SHARING)) continue;
      for (const same of toldApart(alike, !criterion.isShared)) {
        const group = criterion.isShared && excludesRelatives ? onePerFamily(same) : same;
        const ids = group.map(({ Id }) => Id).join();
        if (group.length > 1 && !found.has(ids)) found.set(ids, { Key: criterion.title(group[0], call), Value: shown(group) });
      }
    }
  }
  return [...found.values()];
}

/** Two different birth dates are two people. Where one is unknown, so are parent and child of one family. */
export function mayBeSame(a: Readonly<Person>, b: Readonly<Person>): boolean {
  return a.Birthdate && b.Birthdate ? a.Birthdate === b.Birthdate : !isOfOtherGeneration(a, b);
}

const GENERATIONS: Partial<Record<FamilyRole, number>> = {
  [FamilyRole.GrandParent]: 1,
  [FamilyRole.Primary]: 2,
  [FamilyRole.Spouse]: 2,
  [FamilyRole.Child]: 3,
};

/** Father and son may have one name, and the father often has no birth date. */
function isOfOtherGeneration(a: Readonly<Person>, b: Readonly<Person>): boolean {
  const [one, other] = [a, b].map(({ FamilyRole: role }) => GENERATIONS[role]);
  return !!a.FamilyId && a.FamilyId === b.FamilyId && !!one && !!other && one !== other;
}

/** Relatives and couples share names, mailboxes and numbers, also those whom nobody has recorded as a family. */
function toldApart(alike: Chosen, areNamesakes: boolean): Chosen[] {
  const generationOf = (one: Readonly<Person>) =>
    areNamesakes && alike.some((other) => isOfOtherGeneration(one, other)) ? GENERATIONS[one.FamilyRole] : null;
  const genderOf = ({ Gender: gender }: Readonly<Person>) => (gender === Gender.Unknown ? null : gender);
  const born = splitBy(alike, (one) => one.Birthdate ?? generationOf(one));
  return areNamesakes ? born : born.flatMap((same) => splitBy(same, genderOf));
}

/** Who has no birth date or gender may be any of the others, but is nobody's double while these are several people. */
function splitBy(alike: Chosen, keyOf: (person: Readonly<Person>) => string | number | null | undefined): Chosen[] {
  const groups = Map.groupBy(alike, keyOf);
  return groups.size - Number(groups.has(null)) > 1 ? [...groups.values()] : [alike];
}

function onePerFamily(group: Chosen): Chosen {
  const seen = new Set<number>();
  return group.filter(({ FamilyId }) => !FamilyId || (!seen.has(FamilyId) && seen.add(FamilyId)));
}

/**
 * Proposes to keep the one with an account, else the one changed last. An entry that a relative has typed is kept only if there
 * is no other, as the kept one's address stays.
 */
function shownGroup(call: Call, everybody: Chosen): (group: Chosen) => DuplicateMemberVm[] {
  const { store, churchService } = call;
  const isReadable = readableFields(call);
  const withAccount = new Set(store.all(users).map((user) => user.MemberId));
  const families = familiesOf(
    call,
    everybody.flatMap(({ FamilyId }) => FamilyId ?? []),
  );
  const changedOn = (person: Readonly<Person>) => (person.IsNamedByRelative ? '' : person.LastModifiedOn);
  return (group) => {
    const kept = group.find(({ Id }) => withAccount.has(Id)) ?? group.reduce((a, b) => (changedOn(b) > changedOn(a) ? b : a));
    return group.map((person) => ({
      Id: person.Id,
      IsSelected: person === kept,
      PhotoPath: shownPhoto(isReadable('Photo') ? person : {}),
      LastUpdatedOn: person.LastModifiedOn,
      ChurchesNames: knownServices(call, person.ChurchServiceIds)
        .map(({ Name }) => Name)
        .join(', '),
      Text: [
        isolated(fullName(person.Name, churchService)),
        isReadable('BirthDate') && wordedText(call, person.Birthdate ?? ''),
        isReadable('FamilyMember') && isolated(roleText(call, person)),
        isReadable('Mobile') && isolated(person.Mobile ?? ''),
      ]
        .filter(Boolean)
        .join(' - '),
      Email: isReadable('Email') ? person.Email : '',
      IsUser: withAccount.has(person.Id),
      FamilyMembersCount: families.get(person.FamilyId ?? 0)?.length ?? 0,
    }));
  };
}
