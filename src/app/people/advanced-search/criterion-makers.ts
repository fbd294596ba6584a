import type { CriterionName } from './member-filter-dto';
import type { Choices, ListOf, LookupList, SearchCriterion } from './search-criterion';

type Of<Kind extends SearchCriterion['kind']> = Extract<SearchCriterion, { kind: Kind }>;
type More<Kind extends SearchCriterion['kind']> = Partial<Of<Kind>>;

/** The third text explains the choice while it is chosen. */
type NamedChoices = readonly (readonly [value: number, textKey: string, hintKey?: string])[];

const toChoices =
  (named: NamedChoices): Choices =>
  (texts) =>
    named.map(([Key, text, hint]) => ({ Key, Value: texts.instant(text), Description: hint && texts.instant(hint) }));

export const text = (field: CriterionName, memberField?: string): Of<'text'> => ({ kind: 'text', field, memberField });

export const days = (field: CriterionName, label: string, more: More<'days'> = {}): Of<'days'> => ({
  kind: 'days',
  field,
  label,
  ...more,
});

export const dates = (from: CriterionName, to: CriterionName, more: More<'dates'> = {}): Of<'dates'> => ({
  kind: 'dates',
  from,
  to,
  ...more,
});

export const radio = (field: CriterionName, named: NamedChoices, more: More<'radio'> = {}): Of<'radio'> => ({
  kind: 'radio',
  field,
  choices: toChoices(named),
  ...more,
});

export const checkboxes = (field: CriterionName, named: NamedChoices, more: More<'checkboxes'> = {}): Of<'checkboxes'> => ({
  kind: 'checkboxes',
  field,
  choices: toChoices(named),
  ...more,
});

/** One of a fixed list. */
export const oneOf = (field: CriterionName, all: NamedChoices | Choices, more: More<'select'> = {}): Of<'select'> => ({
  kind: 'select',
  field,
  choices: typeof all === 'function' ? all : toChoices(all),
  ...more,
});

/** One of a list that the church keeps. */
export const listed = (field: CriterionName, list: ListOf, more: More<'select'> = {}): Of<'select'> => ({
  kind: 'select',
  field,
  list,
  ...more,
});

export const several = (field: CriterionName, list: ListOf, more: More<'several'> = {}): Of<'several'> => ({
  kind: 'several',
  field,
  list,
  ...more,
});

export const lookup = (field: CriterionName, name: CriterionName, list: LookupList, memberField: string): Of<'lookup'> => ({
  kind: 'lookup',
  field,
  name,
  list,
  memberField,
});
