import type { FieldConfigurationDto, MemberFieldListValue, MemberFieldSectionDto } from '@app/core/state/member-fields';
import type { DependencyFieldDto } from '@app/shared/custom-fields/field-condition';

/** The id of the section that holds all standard fields. */
export const STANDARD_SECTION = -1;

export interface ServiceMemberFieldsVm {
  MemberFieldSections: MemberFieldSectionDto[] | null;
  /** Only the account's main church service switches standard fields and edits the sections of others. */
  IsMainAccount: boolean;
  ManagedServiceId: number;
}

/** A field as it is saved. A new one has no ids; its `Guid`, like an option's, is what dependencies call it. */
export interface SentField extends Omit<FieldConfigurationDto, 'MemberFieldListValues' | 'SectionType'> {
  MemberFieldListValues: (MemberFieldListValue & { Guid?: string })[];
}

export interface SentSection extends Omit<MemberFieldSectionDto, 'MemberFieldsConfigurations'> {
  MemberFieldsConfigurations: SentField[];
  DependencyFields: DependencyFieldDto[];
}
