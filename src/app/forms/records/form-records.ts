import type { KeyValue } from '@app/core/data/key-value';
import type { ControlType, FormStatus, MemberEntryType, MemberFieldKey } from '@app/core/enums/enums';
import type { Attachment } from '@app/shared/attachments/attachment';
import type { DependencyFieldDto } from '@app/shared/custom-fields/field-condition';
import type { FormUserEntryDto } from './user-entry';

export interface FormFieldOptionDto {
  /** 0 until it is saved. A person field's choices carry the values that the profile stores. */
  Id: number;
  Value: string;
  /** The builder's name for the option, by which conditions find it before it has an id. */
  Guid?: string;
  DisplayOrder?: number;
}

export interface FormFieldDto {
  /** 0 until it is saved. */
  Id: number;
  /** The builder's name for the field, by which conditions find it before it has an id. */
  Guid?: string;
  Alias: string;
  DisplayOrder: number;
  FormFieldOptions?: FormFieldOptionDto[] | null;
  IsRequired: boolean;
  /** A `FieldCondition` as JSON. */
  ExtraOptions: string | null;
  /** The person field that it stands for, or the key of a general field's kind. */
  MemberField: MemberFieldKey;
  ControlType: ControlType;
  /** The builder sends 0; the service sets it from the kind of field. */
  EntryTypeId: MemberEntryType | 0;
  /** Above 0 for a person field. */
  ChurchServiceMemberFieldId?: number;
}

export type FormDependencyFieldDto = DependencyFieldDto;

/** When a form takes answers, from whom, and who hears of them. */
export interface FormSettings {
  Name: string;
  Color: string;
  ThanksMessage: string;
  AllowSendConfirmationEmail: boolean;
  /** HTML. */
  ConfirmationEmail: string;
  /** The last day, "YYYY-MM-DD". */
  ExpireDate: string | null;
  MaxResponses: number | null;
  LimitFormToOnlyMembers: boolean;
  /** This limit and the criteria count only while the form is limited to members. */
  LimitMemberResponses: number | null;
  RestrictFormToMemberCriteria: boolean;
  /** A filter of the people search. */
  AdvancedSearchFilter: object | null;
  IsVisibleToMemberAccess: boolean;
  DisableAutoFill: boolean;
  /** The form is active. */
  IsShared: boolean;
  IsNotifyByEmailEnabled: boolean;
  IsNotifyByPushNotificationEnabled: boolean;
  /** Ids of users. */
  FormNotificationRecipients: number[];
}

export interface FormDto extends FormSettings {
  Id: number;
  HeaderPhotoAttachment: Attachment;
  FormFields: FormFieldDto[];
  DependencyFields: FormDependencyFieldDto[];
}

export const MOST_RESPONSES = 10_000;

export function defaultFormSettings(): FormSettings {
  return {
    Name: '',
    Color: '',
    ThanksMessage: '',
    AllowSendConfirmationEmail: false,
    ConfirmationEmail: '',
    ExpireDate: null,
    MaxResponses: null,
    LimitFormToOnlyMembers: false,
    LimitMemberResponses: null,
    RestrictFormToMemberCriteria: false,
    AdvancedSearchFilter: null,
    IsVisibleToMemberAccess: false,
    DisableAutoFill: false,
    IsShared: true,
    IsNotifyByEmailEnabled: false,
    IsNotifyByPushNotificationEnabled: false,
    FormNotificationRecipients: [],
  };
}

/** What somebody who fills a form gets to know of it. */
export interface FormToFill extends Pick<FormDto, 'Id' | 'Name' | 'Color' | 'ThanksMessage'> {
  Language: string;
  HeaderPhotoAttachment: Attachment | null;
  /** A form that can't be filled may come without them. */
  FormFields: FormFieldDto[] | null;
  /** What the person's profile already answers. */
  CurrentMemberData: FormUserEntryDto | null;
}

export interface FormRenderVm {
  FormStatus: FormStatus;
  Model: FormToFill;
  /** The name of the person that was asked for by id. */
  CurrentMemberName: string;
}

export interface FormProfileFieldVm {
  Model: FormFieldDto;
  IsCustomField: boolean;
}

interface FormBuilderChoices {
  UsersForNotifications: KeyValue<number, string>[] | null;
  ProfileFields: FormProfileFieldVm[] | null;
}

export interface FormBuilderInitVm extends FormBuilderChoices {
  DefaultConfirmationEmail: string;
}

export interface FormBuilderEditVm extends FormBuilderChoices {
  Model: FormDto;
  SubmissionsCount: number;
}

/** The form's id and its scrambled id. */
export type SavedForm = KeyValue<number, string>;

export interface FormsListFilter {
  Page: number;
  PageSize: number;
  SearchText: string;
  IsShared: boolean | null;
}

export interface FormListItem {
  Id: number;
  Name: string;
  SubmissionsCount: number;
  IsShared: boolean;
  /** False once it is past its last day or full: then it takes no answers, also while it is enabled. */
  IsFormAllowedToBeEnabled: boolean;
  CreateDate: string;
  LastSubmissionDate: string | null;
  /** The scrambled id. */
  FromIdEncrypted: string;
}
