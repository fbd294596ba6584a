import { KeyValue } from '@app/core/data/key-value';
import { kind, Store, Stored } from '../framework/store';
import { Choice } from './records';

export type LookupList = 'Jobs' | 'Qualifications' | 'EducationTypes' | 'EducationPlaces' | 'Churches';

/** An entry of a list that grows with what people type. */
export interface Lookup extends Stored {
  AccountId: number;
  List: LookupList;
  Name: string;
}

export const lookups = kind<Lookup>('lookup');

export const NO_CHOICE: Choice = { Id: 0, Name: '' };

export function lookupList(store: Store, accountId: number, list: LookupList): KeyValue<number, string>[] {
  return store
    .all(lookups)
    .filter((one) => one.AccountId === accountId && one.List === list)
    .map(({ Id, Name }) => ({ Key: Id, Value: Name }))
    .sort((a, b) => a.Value.localeCompare(b.Value));
}

/** The entry that a choice means, by its id or by its text; a new text becomes an entry. */
export function chosen(store: Store, accountId: number, list: LookupList, choice: Partial<Choice> | null | undefined): Choice {
  const name = choice?.Name?.trim() ?? '';
  const own = store.all(lookups).filter((one) => one.AccountId === accountId && one.List === list);
  const found =
    own.find((one) => one.Name.toLowerCase() === name.toLowerCase()) ??
    (name ? undefined : own.find((one) => one.Id === choice?.Id));
  if (found) return { Id: found.Id, Name: found.Name };
  return name ? { Id: store.add(lookups, { AccountId: accountId, List: list, Name: name }).Id, Name: name } : NO_CHOICE;
}
