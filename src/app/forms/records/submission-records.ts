import type { KeyValue } from '@app/core/data/key-value';
import type { BulkOperationType, FamilySearchType, MemberEntryType, MemberFieldKey } from '@app/core/enums/enums';
import type { Attachment } from '@app/shared/attachments/attachment';
import type { GridDataSource, SortDescriptor } from '@app/shared/table/table-records';
import type { FormFieldDto } from './form-records';
import type { FormUserEntryDto } from './user-entry';

export enum SubmissionsFilter {
  All = 1,
  Linked = 2,
  NotLinked = 3,
}

interface FieldFilter {
  Id: number;
  MemberField: MemberFieldKey;
}

/** A text, a list of option ids, or whether there is a file. */
export interface FormFieldFilterDto extends FieldFilter {
  Value: unknown;
}

export interface DateFormFieldFilterDto extends FieldFilter {
  Start: string | null;
  End: string | null;
}

export interface NumberFormFieldFilterDto extends FieldFilter {
  Start?: number | null;
  End?: number | null;
}

export interface SubmissionsSearchFilter {
  TextFields: FormFieldFilterDto[];
  ListFields: FormFieldFilterDto[];
  AttachmentFields: FormFieldFilterDto[];
  DateTimeFields: DateFormFieldFilterDto[];
  NumberFields: NumberFormFieldFilterDto[];
}

/** The request of the submissions list, of its statistics and of every bulk operation. */
export interface SubmissionsGridFilter extends Partial<SubmissionsSearchFilter> {
  FormId: number;
  Page: number;
  PageSize: number;
  SubmissionsFilter: SubmissionsFilter;
  Sort?: SortDescriptor | null;
  SelectAll?: boolean;
  SelectedOrExcludedIds?: number[];
  ConfirmedCount?: number;
  OperationType?: BulkOperationType;
  ExtraInfo?: string | null;
  CommunicateWith?: FamilySearchType;
}

export interface SubmissionListItem {
  Id: number;
  Responder: string;
  CreateDate: string;
  PhotoPath: string;
  /** The linked person or, without a link, the one who seems to be the same; 0 for nobody. */
  MemberId: number;
  IsMemberConnected: boolean;
  SuggestedMemberName: string;
  HasProfileUpdate: boolean;
  DisableDelete: boolean;
}

export interface SubmissionsPage extends GridDataSource<SubmissionListItem> {
  CanEditEntries: boolean;
}

export interface LinkUserEntryMemberDto {
  FormUserEntryId: number;
  MemberId: number;
}

export interface FormUserEntryVm {
  Id: number;
  FormUserEntry: FormUserEntryDto;
  FormFields: FormFieldDto[] | null;
  CanEditEntry: boolean;
  DisableDelete: boolean;
  HasProfileUpdate: boolean;
  /** 0 without a link. */
  LinkedMemberId: number;
  LinkedMemberName: string;
  MemberPhotoPath: string;
  SubmittedOn: string;
}

export interface SubmissionDialogData {
  responseId: number;
  /** The rows that previous and next walk; empty for one submission alone. */
  submissionsList: readonly { Id: number }[];
  isView: boolean;
  hideNextAndPrev?: boolean;
}

export interface FormUserEntryDifference {
  FormFieldId: number;
  Alias: string;
  MemberFieldEnum: MemberFieldKey;
  /** Both values are HTML. */
  FormFieldValue: string;
  MemberFieldValue: string;
}

export interface UpdatePersonDto {
  UserEntryId: number;
  FormFieldIds: number[];
}

export interface OptionCount {
  Alias: string;
  ResponsesCount: number;
}

export interface EntryGroup<Entry> {
  FormFieldId: number;
  Entries: Entry[];
}

export interface FormStatisticsVm {
  TotalResponses: number;
  /** Of a hundred visits, how many ended in a submission. */
  CompletionRate: number;
  AvgTime: string;
  FormFields: { Id: number; Alias: string; ResponsesCount: number; EntryTypeId: MemberEntryType }[];
  FieldEntryTexts: EntryGroup<string>[];
  /** Each day or number with how often it was given. */
  FieldEntryDates: EntryGroup<KeyValue<string, number>>[];
  FieldEntryNumbers: EntryGroup<KeyValue<number, number>>[];
  FieldEntryLists: EntryGroup<OptionCount>[];
  FieldEntryAttachments: EntryGroup<Attachment>[];
}

export interface MemberFormsFilter {
  Page: number;
  PageSize: number;
  MemberId: number;
}

export interface MemberFormListItem {
  FormEntryId: number;
  FormName: string;
  CreateDate: string;
}
