import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { SortDirection } from '@app/core/enums/enums';
import { type Chart } from '@app/shared/chart/chart';
import { ChartComponent } from '@app/shared/chart/chart.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { ReportCellDirective } from '@app/shared/report-page/report-cell.directive';
import { type ReportColumn, type RowMenuEntry } from '@app/shared/report-page/report-column';
import { ReportPageComponent } from '@app/shared/report-page/report-page.component';
import { type FundDto, type SearchFilter } from '../records/bookkeeping';
import { BookBarComponent } from './book-bar.component';
import { BookPage } from './book-page';

@Component({
  imports: [BookBarComponent, ReportCellDirective, ReportPageComponent, TranslatePipe, ChartComponent],
  providers: [PnCurrencyPipe],
  template: `<pn-report-page [list]="list" [columns]="columns" [defaultSort]="defaultSort">
      <pn-book-bar
        [addKey]="rights.add ? 'contributions.addFund' : ''"
        (find)="list.loadFirstPage({ SearchText: $event })"
        (add)="editFund(0)"
      />
      <ng-template pnReportCell="Name" let-fund>
        <button type="button" class="btn-link" (click)="navigateToContributions('fundId', fund.Id)">
          <bdi>{{ fund.Name }}</bdi>
        </button>
        @if (fund.IsDefault) {
          ({{ 'contributions.default' | translate }})
        }
      </ng-template>
      <ng-template pnReportCell="IsTaxDeductible" let-fund>{{
        (fund.IsTaxDeductible ? 'common.Yes' : 'common.No') | translate
      }}</ng-template>
    </pn-report-page>
    <h2 class="mt-4">{{ 'contributions.compareFunds' | translate }}</h2>
    <pn-chart fileName="Funds Chart" [chart]="chart" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FundsComponent extends BookPage<FundDto> {
  protected readonly defaultSort = { Member: 'Name', SortDirection: SortDirection.Ascending };
  protected readonly columns: ReportColumn<FundDto>[] = [
    { field: 'Name', headerKey: 'common.nameOfThing', sortable: true },
    { field: 'Number', headerKey: 'contributions.fundId', skipsEmpty: true },
    { field: 'IsTaxDeductible', headerKey: 'contributions.taxDeductibles', skipsEmpty: true },
    { field: 'Actions', menu: (row) => this.menuOf(row) },
  ];
  protected chart: Chart | null = null;
  private readonly currency = inject(PnCurrencyPipe);

  constructor() {
    super();
    this.list.filter.Sort = this.defaultSort;
    this.requests.listen(this.hub.fundsChangedAnnounced$, () => this.load());
  }

  protected ask(filter: SearchFilter) {
    return this.service.listFunds(filter);
  }

  protected override load(): void {
    super.load();
    const valueText = (value: number) => this.currency.transform(value, null, !Number.isInteger(value));
    this.requests.load(this.service.getFundsCharts(), (answer) => {
      if (!answer) return;
      const series = (answer.Data ?? []).map(({ Name, Data }) => ({ name: Name, values: Data ?? [] }));
      this.chart = {
        kind: 'line',
        categories: answer.Dates,
        series,
        legend: 'side',
        valueText,
        label: ({ value }) => (value ? valueText(value) : ''),
      };
    });
  }

  protected editFund(id: number): void {
    this.modals.openModal(`${Actions.Core.Contributions.manageFundUrl}/${id}`);
  }

  private menuOf({ Id, IsDefault }: FundDto): RowMenuEntry[] {
    return this.editAndDelete(() => this.editFund(Id), IsDefault ? undefined : () => this.deleteFund(Id));
  }

  private deleteFund(FundIdToDelete: number): void {
    this.deleteAndMove((funds) => {
      const others = funds.filter(({ Id }) => Id !== FundIdToDelete);
      return {
        msgKey: 'contributions.deleteFundConfirmMsg',
        targets: others.map(({ Id, Name }) => ({ Key: Id, Value: Name })),
        targetId: others.find((fund) => fund.IsDefault)?.Id ?? null,
        remove: (FundIdToMoveTo) => this.service.deleteFund({ FundIdToDelete, FundIdToMoveTo }),
      };
    });
  }
}
