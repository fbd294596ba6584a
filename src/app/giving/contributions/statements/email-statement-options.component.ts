import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { type ContributionsFilterDto } from '../records/filters';
import { SendStatementComponent } from './send-statement.component';
import { type StatementEntry, StatementMenuComponent } from './statement-menu.component';

@Component({
  selector: 'pn-email-statement-options',
  imports: [StatementMenuComponent],
  template: `
    @if (rights.members.email || rights.contributions.edit) {
      <pn-statement-menu
        textKey="contributions.emailStatement"
        icon="envelope-open-text"
        [entries]="rights.members.email ? [emailStatement] : []"
        [filter]="filter"
        [showGroupByFamilyOption]="showGroupByFamilyOption"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EmailStatementOptionsComponent {
  @Input({ required: true }) filter!: ContributionsFilterDto;
  @Input() showGroupByFamilyOption = false;

  protected readonly rights = inject(PermissionService).holders;
  private readonly dialogs = inject(DialogUtilityService);

  protected readonly emailStatement: StatementEntry = {
    textKey: 'contributions.emailStatement',
    icon: 'envelope-open-text',
    run: () => this.dialogs.openDialog(SendStatementComponent, { filter: this.filter }, 'lg', '', true),
  };
}
