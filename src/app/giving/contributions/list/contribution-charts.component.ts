import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { type Chart } from '@app/shared/chart/chart';
import { ChartComponent } from '@app/shared/chart/chart.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { type ChartAmount, type ContributionCharts } from '../records/answers';

const COLOR = '#139EAB';

@Component({
  selector: 'pn-contribution-charts',
  imports: [ChartComponent],
  providers: [PnCurrencyPipe],
  template: `@for (one of charts; track one.fileName) {
    <pn-chart [chart]="one.chart" [fileName]="one.fileName" />
  }`,
  host: { class: 'd-flex flex-column gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContributionChartsComponent {
  protected charts: { fileName: string; chart: Chart }[] = [];
  private readonly translate = inject(TranslateService);
  private readonly currency = inject(PnCurrencyPipe);

  @Input({ required: true }) set data(data: ContributionCharts) {
    const { Dates, DetailsViewModels } = data.ContributionsOverTime;
    const { Methods, MethodsAmount } = data.ContributionMethodAmountViewModel;
    const { Funds, FundsAmount } = data.ContributionFundAmountViewModel;
    const amounts = (items: ChartAmount[]) => ({
      series: [{ values: items.map((item) => item.ContributionsAmount), color: COLOR }],
      valueText: (value: number) => this.currency.transform(value, null, !Number.isInteger(value)),
    });
    const counts = {
      series: [{ values: data.NumberOfContributions.NumberOfContributionsList, color: COLOR }],
      wholeNumbers: true,
    };
    const named = (fileName: string, titleKey: string, chart: Chart) => ({
      fileName,
      chart: { ...chart, title: this.translate.instant(titleKey), labelRotation: -60, drawsEmpty: true },
    });
    this.charts = [
      named('Contributions over Time', 'contributions.charts.contributionsOverTime', {
        kind: 'line',
        categories: Dates,
        ...amounts(DetailsViewModels),
      }),
      named('Number of Contributions', 'contributions.charts.numberOfContributions', {
        kind: 'line',
        categories: Dates,
        ...counts,
      }),
      named('Contributions by Method', 'contributions.charts.contributionsByMethod', {
        kind: 'columns',
        categories: Methods,
        ...amounts(MethodsAmount),
      }),
      named('Contributions by Fund', 'contributions.charts.contributionsByFund', {
        kind: 'columns',
        categories: Funds,
        ...amounts(FundsAmount),
      }),
    ];
  }
}
