/*
 * Applies the permission rules to one construct and tells the parent about it. A new construct is
 * sorted and its children are locked if need be; each later click runs the matching rule on the
 * same object and then emits it, so the parent receives the record it passed in, already changed.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, EventEmitter, Input, OnChanges, Output, SimpleChanges } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { permissionChecked, permissionUnChecked, prepareConstruct } from './permission-rules';
import { RightBoxComponent } from './right-box.component';
import type { RoleConstructDto, RolePermissionDto } from './role-records';

/** One row of the permission matrix: a construct, its children, and whatever the editor puts under them. */
@Component({
  selector: 'pn-construct-role',
  imports: [NgTemplateOutlet, RightBoxComponent, TranslatePipe],
  templateUrl: './construct-role.component.html',
  styleUrl: './construct-role.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConstructRoleComponent implements OnChanges {
  @Input() construct?: RoleConstructDto;
  @Input() isView = false;
  @Input() disabled = false;
  @Output() readonly change = new EventEmitter<RoleConstructDto>();

  ngOnChanges({ construct }: SimpleChanges): void {
    // Angular reports a new reference only, so changes made in place by the rules don't lead back
    // here.
    if (construct && this.construct) prepareConstruct(this.construct);
  }

  permissionCheckChanged(construct: RoleConstructDto, permission: RolePermissionDto): void {
    // IsChecked must already hold the new state, as it selects the rule.
    (permission.IsChecked ? permissionChecked : permissionUnChecked)(construct, permission);
    this.change.emit(construct);
  }

  /** Four columns have room for some twelve letters without a break. */
  protected hasLongWords({ Permissions }: RoleConstructDto): boolean {
    // "Notifications" with 13 letters still passes, "Communications" with 14 counts as long.
    return Permissions.some(({ Name }) => Name?.split(' ').some(({ length }) => length > 13));
  }

  isAllChildrenDisabled({ Permissions }: RoleConstructDto): boolean {
    // Also true for a construct without permissions.
    return !Permissions.some(({ IsEnabled }) => IsEnabled);
  }
}
