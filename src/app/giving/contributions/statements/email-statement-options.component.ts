import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { type ContributionsFilterDto } from '../records/filters';
import { ModifyStatementDirective } from './modify-statement.directive';
import { SendStatementComponent } from './send-statement.component';

@Component({
  selector: 'pn-email-statement-options',
  imports: [IconComponent, MatMenuModule, ModifyStatementDirective, TranslatePipe],
  template: `
    @if (rights.members.email || rights.contributions.edit) {
      <button
        type="button"
        class="icon-button"
        [matMenuTriggerFor]="menu"
        [title]="'contributions.emailStatement' | translate"
        [attr.aria-label]="'contributions.emailStatement' | translate"
      >
        <pn-icon icon="envelope-open-text" />
      </button>
      <mat-menu #menu="matMenu">
        @if (showGroupByFamilyOption) {
          <button
            type="button"
            mat-menu-item
            role="menuitemcheckbox"
            [attr.aria-checked]="!!filter.IncludeFamilyMembers"
            (click)="filter.IncludeFamilyMembers = !filter.IncludeFamilyMembers; $event.stopPropagation()"
          >
            <pn-icon [icon]="filter.IncludeFamilyMembers ? 'check-square' : 'square'" />
            {{ 'exportDialog.groupByFamily' | translate }}
          </button>
        }
        @if (rights.members.email) {
          <button type="button" mat-menu-item (click)="emailStatement()">
            <pn-icon icon="envelope-open-text" /> {{ 'contributions.emailStatement' | translate }}
          </button>
        }
        @if (rights.contributions.edit) {
          <button type="button" mat-menu-item pnModifyStatement>
            <pn-icon icon="pen" /> {{ 'contributions.modifyStatement' | translate }}
          </button>
        }
      </mat-menu>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EmailStatementOptionsComponent {
  @Input({ required: true }) filter!: ContributionsFilterDto;
  @Input() showGroupByFamilyOption = false;

  protected readonly rights = inject(PermissionService).holders;
  private readonly dialogs = inject(DialogUtilityService);

  protected emailStatement(): void {
    this.dialogs.openDialog(SendStatementComponent, { filter: this.filter }, 'lg', '', true);
  }
}
