import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberFields } from '@app/core/constants/fields';
import { Storages } from '@app/core/constants/storage-keys';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { canPrint } from '@app/shared/print/can-print';
import { type ContributionsFilterDto } from '../records/filters';
import { ModifyStatementDirective } from './modify-statement.directive';
import { PrintMailingLabelsComponent } from './print-mailing-labels.component';
import { PrintStatementDialogComponent } from './print-statement-dialog.component';

@Component({
  selector: 'pn-print-statement-options',
  imports: [IconComponent, MatMenuModule, ModifyStatementDirective, TranslatePipe],
  template: `
    @if (showsHelp && canPrintLabels && canSeePrintLabelHelp) {
      <small class="d-none d-md-inline"
        >{{ 'contributions.helpPrint' | translate }}&ngsp;<button type="button" class="btn-link" (click)="dismissHelp()">
          {{ 'contributions.gotIt' | translate }}
        </button></small
      >
    }
    <button
      type="button"
      class="icon-button"
      [matMenuTriggerFor]="menu"
      [title]="'contributions.printStatement' | translate"
      [attr.aria-label]="'contributions.printStatement' | translate"
    >
      <pn-icon icon="print" />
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
      <button type="button" mat-menu-item (click)="printStatement()">
        <pn-icon icon="print" /> {{ 'contributions.printStatement' | translate }}
      </button>
      @if (canPrintLabels) {
        <button type="button" mat-menu-item (click)="printLabels()">
          <pn-icon icon="tags" /> {{ 'contributions.printMailingLabels' | translate }}
        </button>
      }
      @if (rights.contributions.edit) {
        <button type="button" mat-menu-item pnModifyStatement>
          <pn-icon icon="pen" /> {{ 'contributions.modifyStatement' | translate }}
        </button>
      }
    </mat-menu>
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
  private readonly storage = new LocalStorageWrapper();
  protected readonly rights = inject(PermissionService).holders;
  protected readonly canPrintLabels =
    canPrint && inject(MemberSecurityService).isMemberFieldEnabled(MemberFields.AddressLine) && this.rights.members.export;
  protected showsHelp = !this.storage.get(Storages.contributionHelpLabel);

  protected dismissHelp(): void {
    this.storage.set(Storages.contributionHelpLabel, true);
    this.showsHelp = false;
  }

  protected printStatement(): void {
    this.dialogs.openDialog(PrintStatementDialogComponent, this.filter, 'md', '', true);
  }

  protected printLabels(): void {
    this.dialogs.openDialog(PrintMailingLabelsComponent, this.filter, 'md', '', true);
  }
}
