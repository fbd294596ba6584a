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

/**
 * The same for all gifts that stand together; null for anonymous ones. No two records have one id, so a family's can't be
 * taken for a person's.
 */
export function groupKey(entry: Entry, grouping: Grouping): number | string | null {
  return familyOf(entry, grouping) ?? giverKey(entry);
}

function familyOf({ person }: Entry, grouping: Grouping): number | null | undefined {
  const isAlone =
    grouping === 'person' || person?.IsDeleted || (grouping === 'parents' && person?.FamilyRole === FamilyRole.Child);
  return isAlone ? null : person?.FamilyId;
}

/** With "parents", children stand alone beside their family, so that no gift is left out. */
export function giversOf(call: Call, entries: readonly Entry[], grouping: Grouping): Giver[] {
  const groups = new Map<unknown, Entry[]>();
  for (const entry of entries) {
    const key = groupKey(entry, grouping);
    if (!groups.get(key)?.push(entry)) groups.set(key, [entry]);
  }
  const inFamilies = new Set(entries.flatMap((entry) => (familyOf(entry, grouping) ? entry.person! : [])));
  const families = new Map(familyEntries(call, [...inFamilies]).map((family) => [family.person.FamilyId, family]));
  return [...groups.values()].map((given) => {
    const familyId = familyOf(given[0], grouping);
    const family = familyId ? families.get(familyId) : undefined;
    return { ...(family ?? { name: giverName(call, given[0]), person: given[0].person }), entries: given };
  });
}
