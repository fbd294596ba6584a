import { FamilyRole } from '@app/core/enums/enums';
import { Call } from '../framework/call';
import { familyEntries } from '../people/family-entries';
import { Person } from '../people/records';
import { Entry, giverKey, giverName } from './ledger';

/** A person, a guest or a family, with their gifts. Anonymous gifts stand together under an empty name. */
export interface Giver {
  name: string;
  /** Of a family, the one who stands for it. */
  person: Readonly<Person> | undefined;
  spouse?: Readonly<Person>;
  entries: Entry[];
}

export type Grouping = 'person' | 'family' | 'parents';

/** With "parents", children stand alone beside their family, so that no gift is left out. */
export function giversOf(call: Call, entries: readonly Entry[], grouping: Grouping): Giver[] {
  const familyOf = ({ person }: Entry) =>
    grouping === 'person' || person?.IsDeleted || (grouping === 'parents' && person?.FamilyRole === FamilyRole.Child)
      ? null
      : person?.FamilyId;
  // No two records have one id, so a family's can't be taken for a person's.
  const groups = new Map<unknown, Entry[]>();
  for (const entry of entries) {
    const key = familyOf(entry) ?? giverKey(entry);
    if (!groups.get(key)?.push(entry)) groups.set(key, [entry]);
  }
  const inFamilies = [...groups.values()].flatMap(([first]) => (familyOf(first) ? first.person! : []));
  const families = new Map(familyEntries(call, inFamilies).map((family) => [family.person.FamilyId, family]));
  return [...groups.values()].map((given) => {
    const familyId = familyOf(given[0]);
    const family = familyId ? families.get(familyId) : undefined;
    return { ...(family ?? { name: giverName(call, given[0]), person: given[0].person }), entries: given };
  });
}
