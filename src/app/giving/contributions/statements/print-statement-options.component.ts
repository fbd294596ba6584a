import { ChangeDetectionStrategy, Component, inject, Input, Type } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberFields } from '@app/core/constants/fields';
import { Storages } from '@app/core/constants/storage-keys';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { canPrint } from '@app/shared/print/can-print';
import { type ContributionsFilterDto } from '../records/filters';
import { PrintMailingLabelsComponent } from './print-mailing-labels.component';
import { PrintStatementDialogComponent } from './print-statement-dialog.component';
import { type StatementEntry, StatementMenuComponent } from './statement-menu.component';

@Component({
  selector: 'pn-print-statement-options',
  imports: [StatementMenuComponent, TranslatePipe],
  template: `
    @if (showsHelp && canPrintLabels && canSeePrintLabelHelp) {
      <small class="d-none d-md-inline"
        >{{ 'contributions.helpPrint' | translate }}&ngsp;<button type="button" class="btn-link" (click)="dismissHelp()">
          {{ 'contributions.gotIt' | translate }}
        </button></small
      >
    }
    <pn-statement-menu
      textKey="contributions.printStatement"
      icon="print"
      [entries]="canPrintLabels ? [printStatement, printLabels] : [printStatement]"
      [filter]="filter"
      [showGroupByFamilyOption]="showGroupByFamilyOption"
    />
  `,
  styles: `
    small {
      padding: var(--space-1) var(--space-3);
      border-radius: var(--corner-full);
      background: var(--surface-soft);
    }
  `,
  host: { class: 'd-flex align-items-center gap-1' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PrintStatementOptionsComponent {
  @Input({ required: true }) filter!: ContributionsFilterDto;
  @Input() showGroupByFamilyOption = false;
  @Input() canSeePrintLabelHelp = false;

  private readonly dialogs = inject(DialogUtilityService);
  private readonly storage = inject(LocalStorageWrapper);
  protected readonly canPrintLabels =
    canPrint &&
    inject(MemberSecurityService).isMemberFieldEnabled(MemberFields.AddressLine) &&
    inject(PermissionService).holders.members.export;
  protected readonly printStatement: StatementEntry = {
    textKey: 'contributions.printStatement',
    icon: 'print',
    run: () => this.open(PrintStatementDialogComponent),
  };
  protected readonly printLabels: StatementEntry = {
    textKey: 'contributions.printMailingLabels',
    icon: 'tags',
    run: () => this.open(PrintMailingLabelsComponent),
  };
  protected showsHelp = !this.storage.get(Storages.contributionHelpLabel);

  protected dismissHelp(): void {
    this.storage.set(Storages.contributionHelpLabel, true);
    this.showsHelp = false;
  }

  private open(dialog: Type<unknown>): void {
    this.dialogs.openDialog(dialog, this.filter, 'md', '', true);
  }
}
