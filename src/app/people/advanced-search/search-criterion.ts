import type { TranslateService } from '@app/core/translate/translate.service';
import type { CriterionName } from './member-filter-dto';
import type { MemberSearchManager } from './member-search.manager';
import type { MemberSearchModel } from './member-search-model';

/** Lists whose items the filter names by id and by name. */
export type LookupList = 'EducationTypesList' | 'EducationPlacesList' | 'QualificationsList' | 'JobsList' | 'ChurchList';

type Ask<Answer> = (search: MemberSearchModel) => Answer;
export type ListOf = Ask<readonly object[] | null | undefined>;
/** Choices that stay as they are, made once in the language of the page. */
export type Choices = (texts: TranslateService) => { Key: number; Value: string; Description?: string }[];

/** Dates in the wrong order: with `isFollowing` the other end moves along, else From steps back to To. */
export interface DateRange {
  from: CriterionName;
  to: CriterionName;
  isFollowing?: boolean;
}

export interface NumberRange {
  from: CriterionName;
  to: CriterionName;
  /** The lowest number of From, and that of To while From is empty. */
  lowest: readonly [from: number, to: number];
  highest: number;
}

/** Asked for either way; the model keeps by the name `way` which of them is shown. */
export interface DateOrYears {
  way: 'ageRadioBtn' | 'martialStatusRadioBtn';
  dates: DateRange;
  years: NumberRange;
}

interface CriterionBase {
  /** The right that the user needs; the field's name is the label unless there is another. */
  memberField?: string;
  label?: string;
  isShown?: Ask<boolean>;
  isDisabled?: Ask<boolean>;
  /** What else a change brings about. */
  changed?: (search: MemberSearchManager) => void;
  /** What is asked for here empties these. */
  replaces?: readonly CriterionName[];
}

/** One thing that can be asked for. `field` names where the filter keeps it. */
export type SearchCriterion = CriterionBase &
  (
    | { kind: 'text'; field: CriterionName; type?: 'tel' }
    | { kind: 'days'; field: CriterionName }
    | { kind: 'select'; field: CriterionName; choices?: Choices; list?: ListOf; bind?: { key: string; value: string } }
    | { kind: 'several'; field: CriterionName; list: ListOf; placeholder?: string; isGrouped?: true }
    /** An item of a list, or a name that isn't in it. */
    | { kind: 'lookup'; field: CriterionName; name: CriterionName; list: LookupList }
    | { kind: 'radio'; field: CriterionName; choices: Choices }
    | { kind: 'checkbox'; field: CriterionName }
    /** The field is the list of the choices that are ticked. */
    | { kind: 'checkboxes'; field: CriterionName; choices: Choices; needsOne?: true }
    | ({ kind: 'dates' } & DateRange)
    | ({ kind: 'numbers' } & NumberRange)
    | ({ kind: 'dateOrYears' } & DateOrYears)
    | { kind: 'customFields' }
  );
