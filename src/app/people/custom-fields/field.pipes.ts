import { inject, Pipe, PipeTransform } from '@angular/core';
import { ControlType } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { FormFieldVisibilityService } from '@app/shared/custom-fields/values/form-field-visibility.service';
import { ProfileForm } from '../profile/profile-form';

/** `field | isFieldHidden: fields`: its condition keeps it from showing. The list must be a new one after each change. */
@Pipe({ name: 'isFieldHidden' })
export class IsFieldHiddenPipe implements PipeTransform {
  private readonly visibility = inject(FormFieldVisibilityService);

  transform(field: FieldConfig, fields: readonly FieldConfig[], checkHiddenFlag = false): boolean {
    return this.visibility.isFieldHidden(field, fields, checkHiddenFlag);
  }
}

/** `memberFields.Email | isViewControl: isView`: the system field can't be changed here. */
@Pipe({ name: 'isViewControl' })
export class IsViewControlPipe implements PipeTransform {
  private readonly form = inject(ProfileForm, { optional: true });

  transform(fieldKey: string, isView = false): boolean {
    return isView || !!this.form?.isControlInViewMode(fieldKey);
  }
}

/** `field | hasManagePermisson: fields`: the church's own field can be changed here. */
@Pipe({ name: 'hasManagePermisson' })
export class HasManagePermissonPipe implements PipeTransform {
  private readonly form = inject(ProfileForm, { optional: true });
  private readonly rights = inject(MemberSecurityService);
  private readonly visibility = inject(FormFieldVisibilityService);

  transform(field: FieldConfig, fields: readonly FieldConfig[]): boolean {
    if (field.ControlType === ControlType.header) return true;
    const isAdding = !!this.form?.model.isAddModeOrEditTempMember;
    const isOpen = this.rights.canAddOrEditCustomField(field['ChurchServiceMemberFieldId'], isAdding);
    return isOpen && !this.visibility.isFieldHidden(field, fields);
  }
}
