import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Actions } from '@app/core/constants/actions';
import { ReportCellDirective } from '@app/shared/report-page/report-cell.directive';
import { type ReportColumn } from '@app/shared/report-page/report-column';
import { ReportPageComponent } from '@app/shared/report-page/report-page.component';
import { type BatchRow, type SearchFilter } from '../records/bookkeeping';
import { BookPage } from './book-page';
import { RowMenuComponent, type RowMenuItem } from './row-menu.component';

@Component({
  imports: [ReportCellDirective, ReportPageComponent, RowMenuComponent],
  template: `<pn-report-page idPropName="Number" [list]="list" [columns]="columns">
    <ng-template pnReportCell="Number" let-row>
      <button type="button" class="btn-link" (click)="navigateToContributions('batchId', row.Model.Id)">{{ row.Number }}</button>
    </ng-template>
    <ng-template pnReportCell="Actions" let-row><pn-row-menu [name]="row.Number" [row]="row" [menuOf]="menuOf" /></ng-template>
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BatchesComponent extends BookPage<BatchRow> {
  protected readonly columns: ReportColumn<BatchRow>[] = [
    { field: 'Number', headerKey: 'contributions.batches.batchNumber' },
    { field: 'Name', headerKey: 'common.name', text: (row) => row.Model.Name },
    { field: 'Date', headerKey: 'common.Date', text: (row) => row.Model.Date, isDate: true },
    { field: 'ContributionsCount', headerKey: 'contributions.contributions', wideOnly: true },
    { field: 'Total', headerKey: 'contributions.total', text: (row) => row.ContributionsSummary.TotalAmount },
    { field: 'Actions' },
  ];

  constructor() {
    super('BatchesComponent');
    this.list.reloadOn(this.hub.fundsChangedAnnounced$);
  }

  protected readonly menuOf = ({ Model: { Id }, ContributionsCount }: BatchRow): RowMenuItem[] => [
    {
      key: 'common.Edit',
      isShown: this.rights.edit,
      run: () => this.modals.openModal(`${Actions.Core.Contributions.manageBatchUrl}/${Id}`),
    },
    {
      key: 'contributions.deleteAllContributions',
      isShown: this.rights.delete && ContributionsCount > 0,
      isDanger: true,
      run: () => this.deleteBatchContributions(Id),
    },
  ];

  protected ask(filter: SearchFilter) {
    return this.service.listBatches(filter);
  }

  private deleteBatchContributions(id: number): void {
    this.requests.confirmAndSave(
      { msgKey: 'contributions.deleteAllContributionsConfirmMsg' },
      () => this.service.deleteBatchContributions(id),
      () => this.load(),
    );
  }
}
