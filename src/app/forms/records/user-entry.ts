import { MemberEntryType } from '@app/core/enums/enums';

/** One answer. A name and an address travel as JSON text, a date as "YYYY-MM-DD", choices as a list of option ids. */
export interface FormUserFieldItem {
  FormFieldId: number;
  Value: unknown;
}

/** The list of an entry that takes the answers of each type. */
export const ANSWER_LISTS = {
  [MemberEntryType.Text]: 'FormUserFieldText',
  [MemberEntryType.Number]: 'FormUserFieldNumbers',
  [MemberEntryType.Date]: 'FormUserFieldDates',
  [MemberEntryType.List]: 'FormUserFieldList',
  [MemberEntryType.File]: 'FormUserFieldAttachments',
} as const;

export type AnswerType = keyof typeof ANSWER_LISTS;

/** One person's answers to a form. */
export interface FormUserEntryDto extends Record<(typeof ANSWER_LISTS)[AnswerType], FormUserFieldItem[]> {
  FormId: number;
  /** 0 for a new entry. */
  FormUserEntryId: number;
  ElapsedTimeInSec: number;
}

export function emptyEntry(FormId: number, FormUserEntryId = 0): FormUserEntryDto {
  return {
    FormId,
    FormUserFieldDates: [],
    FormUserFieldList: [],
    FormUserFieldNumbers: [],
    FormUserFieldText: [],
    FormUserFieldAttachments: [],
    FormUserEntryId,
    ElapsedTimeInSec: 0,
  };
}

export enum FormSubmitResult {
  Success = 1,
  Error = 2,
  NotAvailable = 3,
  SuccessAndNotAllowedToSubmitAgain = 4,
}

export function isStored(result: FormSubmitResult | null | undefined): boolean {
  return result === FormSubmitResult.Success || result === FormSubmitResult.SuccessAndNotAllowedToSubmitAgain;
}
