import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { SelectComponent } from '@app/shared/controls/select.component';
import type { RoleChoice } from './role-choice';

/** The fields of a `RoleChoice`. */
@Component({
  selector: 'pn-role-choice',
  imports: [ReactiveFormsModule, SelectComponent, TranslatePipe],
  template: `<div class="row g-3" [formGroup]="choice.form">
    @if (showMinistry) {
      <div class="col-sm">
        <pn-select
          formControlName="ServiceId"
          groupBy=""
          [label]="'usersPage.ministry' | translate"
          [list]="choice.services"
          (selectionChange)="choice.loadRoles($event)"
        />
      </div>
    }
    <div class="col-sm">
      <pn-select
        formControlName="SecurityRoleId"
        [bind]="roleFields"
        [label]="'usersPage.role' | translate"
        [list]="choice.offered.Roles"
        (selectionChange)="choice.selectedRoleChanged()"
      />
    </div>
    @if (choice.isGroupsVisible) {
      <div class="col-12">
        <pn-select
          multiple
          formControlName="selectedGroups"
          [label]="'common.groups' | translate"
          [list]="choice.offered.Groups"
        />
      </div>
    }
  </div>`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RoleChoiceComponent {
  @Input({ required: true }) choice!: RoleChoice;
  @Input() showMinistry = false;
  protected readonly roleFields = { key: 'Id', value: 'Name' };
}
