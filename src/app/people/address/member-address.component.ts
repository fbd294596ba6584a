import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import type { FormModel } from '@app/shared/forms/form-model';
import type { HideElementWhenNoChildDirective } from '@app/shared/member-fields/hide-element-when-no-child.directive';
import type { MemberFormValue } from '../profile/member-form-value';
import type { MemberVm } from '../records/member-vm';

@Component({ selector: 'pn-member-address', template: '', changeDetection: ChangeDetectionStrategy.Eager })
export class MemberAddressComponent {
  @Input() isView = false;
  @Input() memberForm?: FormModel<MemberFormValue>;
  @Input() data?: MemberVm;
  @Input() allCustomFieldsSections: FieldConfig[] = [];
  @Input() addressCustomFields: FieldConfig[] = [];
  @Input() isInsideEgypt = false;
  @Input() isAddModeOrEditTempMember = false;
  @Input() isCanApplyOnAllFamilyMembers = false;
  @Output() readonly customFieldChange = new EventEmitter<void>();

  hideElementWhenNoChildDirective?: HideElementWhenNoChildDirective;

  /** The form has set another country. */
  selectedCountryChanged(): void {}
}
