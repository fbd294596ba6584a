/*
 * Draws one row per profile field of the given role, with a box for each right and, for member
 * access roles, a further one for the mandatory option. The boxes are bound straight to the role's
 * own records, so a click changes the object that the parent passed in and nothing is emitted.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RoleType } from '@app/core/enums/enums';
import { canBeMandatory, peopleConstruct, permissionMemberFieldChange, permissionOf } from './permission-rules';
import { RightBoxComponent } from './right-box.component';
import type { RoleDto, RoleMemberFieldDto, RolePermissionDto } from './role-records';

/** A role's rights on each profile field. */
@Component({
  selector: 'pn-role-fields',
  imports: [RightBoxComponent, TranslatePipe],
  template: `@for (field of role.MemberFields; track field) {
    <div class="field" role="group" [class.of-members]="isOfMembers" [attr.aria-label]="field.Name">
      <span class="name">{{ field.Name }}</span>
      @for (right of field.Permissions; track right) {
        <pn-right-box
          [class.divided]="isOfMembers && right.Slug.toLowerCase() === 'edit'"
          [isView]="isView"
          [disabled]="isLocked(field, right)"
          [(checked)]="right.IsChecked"
          (checkedChange)="changed(field, right)"
          >{{ right.Name }}</pn-right-box
        >
      }
      @if (isOfMembers && !field.HideMandatoryOption) {
        <pn-right-box class="mandatory" [isView]="isView" [disabled]="!canBeMandatory(field)" [(checked)]="field.IsMandatory">{{
          'usersRoles.mandatory' | translate
        }}</pn-right-box>
      }
    </div>
  }`,
  styleUrl: './role-fields.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RoleFieldsComponent {
  @Input({ required: true }) role!: RoleDto;
  @Input() isView = false;

  protected readonly canBeMandatory = canBeMandatory;
  /**
   * In the template the two-way binding stands before this handler, so `right.IsChecked` already
   * holds the new value when it runs.
   */
  protected readonly changed = permissionMemberFieldChange;

  protected get isOfMembers(): boolean {
    return this.role.RoleType === RoleType.MemberAccessRole;
  }

  /**
   * A field right can't go beyond the same right on the people area: with "edit" unchecked there,
   * "Edit" is locked on every field. If that permission isn't found, the comparison with false
   * fails and the box stays open. Of the other slugs only "read" is open.
   */
  protected isLocked(field: RoleMemberFieldDto, right: RolePermissionDto): boolean {
    const slug = right.Slug.toLowerCase();
    if (field.IsChangeableForMandatoryOnly) return true;
    if (slug === 'edit' || slug === 'add') return permissionOf(peopleConstruct(this.role), slug)?.IsChecked === false;
    return slug !== 'read';
  }
}
