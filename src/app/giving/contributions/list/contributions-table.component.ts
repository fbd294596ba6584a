import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { SortDirection } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { columnsNamed, type ReportColumn } from '@app/shared/report-page/report-column';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { TABLE } from '@app/shared/table/table';
import { type SortDescriptor } from '@app/shared/table/table-records';
import { ContributionsService } from '../contributions.service';
import { ContributionListFundsComponent } from '../giver/contribution-list-funds.component';
import { ConvertGuestToMemberService } from '../giver/convert-guest-to-member.service';
import { GivingMemberViewComponent } from '../giver/giving-member-view.component';
import { type ContributionRow } from '../records/answers';
import { ContributionsExportType } from '../records/enums';
import { EmailStatementOptionsComponent } from '../statements/email-statement-options.component';
import { PrintStatementOptionsComponent } from '../statements/print-statement-options.component';
import { ContributionsManager } from './contributions.manager';
import { RowMenuComponent, type RowMenuItem } from './row-menu.component';

interface GiftColumn extends ReportColumn<ContributionRow> {
  /** Its name in the menu of columns, where that differs from the heading. */
  menuKey?: string;
  isCustomizable?: boolean;
  isHiddenByDefault?: boolean;
}

const columns: GiftColumn[] = [
  { field: 'Date', headerKey: 'common.Date', sortable: true },
  { field: 'MemberName', headerKey: 'common.name', sortable: true },
  {
    field: 'EnvelopeNumber',
    headerKey: 'contributions.envelope',
    menuKey: 'contributions.envelopeNumber',
    sortable: true,
    isCustomizable: true,
    skipsEmpty: true,
  },
  { field: 'Amount', headerKey: 'contributions.amount', sortable: true, text: (row) => row.AmountWzCurrency },
  { field: 'Funds', headerKey: 'contributions.funds', isCustomizable: true },
  { field: 'MethodName', headerKey: 'contributions.method', sortable: true, isCustomizable: true },
  { field: 'CheckNumber', headerKey: 'contributions.checkNo', isCustomizable: true, isHiddenByDefault: true, skipsEmpty: true },
  {
    field: 'BatchNumber',
    headerKey: 'contributions.batch',
    menuKey: 'contributions.batches.batchNumber',
    sortable: true,
    isCustomizable: true,
  },
  { field: 'Note', headerKey: 'common.Note', isCustomizable: true, isHiddenByDefault: true, skipsEmpty: true },
];

@Component({
  selector: 'pn-contributions-table',
  imports: [
    ContributionListFundsComponent,
    EmailStatementOptionsComponent,
    GivingMemberViewComponent,
    IconComponent,
    LabelValuePairComponent,
    MatMenuModule,
    MatTooltip,
    MobileActionDirective,
    NgTemplateOutlet,
    PnDatePipe,
    PrintStatementOptionsComponent,
    RowMenuComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './contributions-table.component.html',
  styles: `
    // Eight columns stand beside the filter panel.
    @media (width > 768px) {
      :host ::ng-deep pn-table table :is(th, td).mat-mdc-cell,
      :host ::ng-deep pn-table table th.mat-mdc-header-cell {
        padding-inline: var(--space-2) 0;
        font-size: var(--text-s);
      }
    }

    @media (width >= 992px) {
      pn-contribution-list-funds {
        display: block;
        min-width: 9.5rem;
      }
    }
  `,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ContributionsTableComponent {
  @Input({ required: true }) manager!: ContributionsManager;

  protected readonly columns = columns;
  /** The phone's card, which the giver heads. */
  protected readonly cardLines = columnsNamed(
    columns,
    ...['Date', 'Amount', 'BatchNumber', 'EnvelopeNumber', 'Funds', 'MethodName', 'CheckNumber', 'Note'],
  );
  protected readonly defaultSort = { Member: 'Date', SortDirection: SortDirection.Descending };
  protected readonly groupings = [
    { value: ContributionsExportType.ExportAll, key: 'exportDialog.donotGroup' },
    { value: ContributionsExportType.ExportMembers, key: 'exportDialog.groupByPerson' },
    { value: ContributionsExportType.ExportFamilies, key: 'exportDialog.groupByFamily' },
    { value: ContributionsExportType.ExportFamiliesWithoutChildren, key: 'exportDialog.groupByFamilyExcludeChildren' },
  ];
  private readonly rights = inject(PermissionService).holders.contributions;
  private readonly service = inject(ContributionsService);
  private readonly guests = inject(ConvertGuestToMemberService);
  private readonly modals = inject(PnModalService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected readonly menuOf = (row: ContributionRow): RowMenuItem[] => {
    const { guests, rights } = this;
    const { Id, RecurringId, MemberId, MemberName } = row;
    return [
      { key: 'common.Edit', isShown: rights.edit, run: () => this.open('edit', row) },
      { key: 'common.Delete', isShown: rights.delete, isDanger: true, run: () => this.deleteContribution(row) },
      {
        key: 'member.addMember',
        isShown: guests.isAddPersonVisible(MemberId, MemberName),
        run: () => this.addGuest(row, 'person'),
      },
      {
        key: 'member.addContact',
        isShown: guests.isAddContactVisible(MemberId, MemberName),
        run: () => this.addGuest(row, 'contact'),
      },
      {
        key: 'linkMembers.connectWithPerson',
        isShown: guests.isLinkPersonVisible(MemberId),
        run: () => guests.openlinkWithMemberModal(RecurringId, Id, (giver) => this.manager.showGiver(row, giver)),
      },
    ];
  };

  protected valueIn({ field, text }: GiftColumn, row: ContributionRow): unknown {
    return text ? text(row) : row[field as keyof ContributionRow];
  }

  protected open(mode: 'view' | 'edit', { Id }: ContributionRow): void {
    this.modals.navigateToModalUrl(`${Actions.Core.Contributions.manageContributionUrl}/${mode}/${Id}`);
  }

  protected sortChanged(sort: SortDescriptor): void {
    this.manager.turnOrSort({ Sort: { ...sort }, Page: 1 });
  }

  private deleteContribution({ Id }: ContributionRow): void {
    this.requests.confirmAndSave(
      { msgKey: 'contributions.deleteContributionConfirmMsg' },
      () => this.service.deleteContribution(Id),
      () => this.manager.reload(),
    );
  }

  private addGuest(row: ContributionRow, kind: 'person' | 'contact'): void {
    const added = this.guests.addGuest(kind, row.RecurringId, row.Id, row.MemberName);
    this.requests.ask(added, (giver) => this.manager.showGiver(row, giver));
  }
}
