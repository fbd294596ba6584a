/*
 * Turns the member field settings of the current user into the fields that bulk updating offers.
 * getLists requests a record whose lists hold the choices; the answer goes through
 * getMemberFieldsForBulkUpdate, where toField gives a field its id, its label and its choices, and
 * then to the view's offerFields. Custom fields bring their own choices, while standard ones get
 * theirs from the record or, for gender, from translated labels built here.
 */
import { inject } from '@angular/core';
import { BaseManager } from '@app/core/base/base-manager';
import { Gender, MemberFieldKey } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import type { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { TranslateService } from '@app/core/translate/translate.service';
import { offeredOptions } from '@app/shared/custom-fields/offered-options';
import type { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { MemberVm } from '../records/member-vm';
import type { BulkUpdateComponent } from './bulk-update.component';
import { BulkUpdateService } from './bulk-update.service';
import type { BulkUpdateField } from './bulk-update-field';

/** Where the choices of a standard field come from. */
const listNames = {
  [MemberFieldKey.Job]: 'Jobs',
  [MemberFieldKey.EducationType]: 'EducationTypes',
  [MemberFieldKey.Qualification]: 'Qualifications',
  [MemberFieldKey.Grades]: 'GradesList',
  [MemberFieldKey.EducationPlace]: 'EducationPlaces',
  [MemberFieldKey.Church]: 'Churches',
} as const satisfies Partial<Record<MemberFieldKey, keyof MemberVm>>;

/** Finds out which fields can be set for many people, and what they can be set to. */
export class BulkUpdateManager extends BaseManager<BulkUpdateComponent> {
  private readonly service = inject(BulkUpdateService);
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);

  constructor(
    view: BulkUpdateComponent,
    private readonly requests: ScreenRequests,
  ) {
    super(view);
  }

  /** Without the lists there is nothing to choose from, so the dialog closes; the user has been told why. */
  getLists(): void {
    const close = () => this.view.closeDialog();
    const show = (lists: MemberVm | null) => (lists ? this.view.offerFields(this.getMemberFieldsForBulkUpdate(lists)) : close());
    this.requests.loadRecord(this.service.getLists(), show);
  }

  /**
   * A field must allow bulk updates and be manageable by the user; being hidden rules it out
   * unless it is protected. Sorting comes after toField, as the translated Alias exists only then,
   * and works on the new array, so the settings in Globals keep their order. Without settings the
   * list is empty.
   */
  getMemberFieldsForBulkUpdate(lists: MemberVm): BulkUpdateField[] {
    return (this.globals.currentUserSettingsVm?.MemberFieldsConfigurations ?? [])
      .filter((field) => field.AllowBulkUpdate && field.CanManage && (field.IsProtected || field.FieldConfigurationDto.IsShown))
      .map((field) => this.toField(field, lists))
      .sort((one, other) => one.Alias.localeCompare(other.Alias));
  }

  /**
   * The spread comes first, so id, Alias and the choices set below win over those in the settings.
   * Choices that are missing become an empty list.
   */
  private toField(field: MemberFieldConfiguration, lists: MemberVm): BulkUpdateField {
    const { FieldConfigurationDto: dto, IsCustomField, MemberEntryType } = field;
    return {
      ...dto,
      // Own fields of one kind share the first, and protected fields may lack the second.
      id: `${dto.ColumnKey}-${dto.ChurchServiceMemberFieldId}`,
      MemberEntryType,
      Alias: IsCustomField ? dto.Alias : this.getMemberFieldAlias(field.ColumnKeyString),
      MemberFieldListValues:
        (IsCustomField ? offeredOptions(dto.MemberFieldListValues ?? []) : this.getFieldDataSource(dto.ColumnKey, lists)) ?? [],
    };
  }

  private getMemberFieldAlias(columnKey: string): string {
    return this.translate.instant(`manageMemberFields.fields.${columnKey}`);
  }

  /**
   * Job, for example, gives lists.Jobs. A standard field without an entry in listNames, other than
   * gender, has no choices and gets an empty list.
   */
  private getFieldDataSource(columnKey: MemberFieldKey, lists: MemberVm) {
    if (columnKey === MemberFieldKey.Gender) return this.getGendersList();
    return columnKey in listNames ? lists[listNames[columnKey as keyof typeof listNames]] : [];
  }

  private getGendersList() {
    return [
      { Key: Gender.Male, Value: this.translate.instant('gender.male') },
      { Key: Gender.Female, Value: this.translate.instant('gender.female') },
      { Key: Gender.Unknown, Value: this.translate.instant('gender.unknown') },
    ];
  }
}
