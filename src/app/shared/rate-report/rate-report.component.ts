import { booleanAttribute, ChangeDetectionStrategy, Component, DestroyRef, inject, input, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, Subscription } from 'rxjs';
import { Years } from '@app/core/constants/limits';
import { KeyValue } from '@app/core/data/key-value';
import { FrequencyType } from '@app/core/enums/enums';
import { WidgetKitService } from '@app/core/services/widget-kit.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { Chart } from '../chart/chart';
import { ChartComponent } from '../chart/chart.component';
import { NumericComponent } from '../controls/numeric/numeric.component';
import { SelectComponent } from '../controls/select.component';
import { FieldLabelComponent } from '../custom-fields/field-label.component';
import { PageHeaderComponent } from '../page-header/page-header.component';
import { ReportFilterComponent } from '../report-page/report-filter.component';
import { ScreenRequests } from '../requests/screen-requests';
import { rateChart } from './rate-chart';
import { RateChartPoint, RatePeriod } from './rate-records';

const CATEGORY_TITLES: Partial<Record<FrequencyType, string>> = {
  [FrequencyType.Weekly]: 'schedulePage.recurrenceTypeWeekly',
  [FrequencyType.Yearly]: 'reportRate.years',
};

/** A page that counts people by gender in each week, month or year. Its content is further fields of the filter. */
@Component({
  selector: 'pn-rate-report',
  imports: [
    ChartComponent,
    FieldLabelComponent,
    FormsModule,
    NumericComponent,
    PageHeaderComponent,
    ReportFilterComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './rate-report.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RateReportComponent implements OnInit {
  readonly titleKey = input.required<string>();
  readonly valueTitleKey = input.required<string>();
  readonly fileName = input.required<string>();
  readonly read = input.required<(period: RatePeriod) => Observable<RateChartPoint[]>>();
  readonly wholeNumbers = input(false, { transform: booleanAttribute });
  readonly frequencies = input<KeyValue<FrequencyType, string>[]>(inject(WidgetKitService).getPeriodFiltersList());

  private readonly translate = inject(TranslateService);
  protected readonly FrequencyType = FrequencyType;
  protected readonly months = inject(DateUtility).getMonths(this.translate);
  protected readonly years = { min: Years.minYear, max: new Date().getFullYear() };
  protected readonly period: RatePeriod = { frequency: FrequencyType.Monthly, year: this.years.max, month: 1 };
  protected chart?: Chart;

  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private running?: Subscription;

  ngOnInit(): void {
    this.chart = this.chartOf([]);
    this.reload();
  }

  /** A read that fails leaves the chart as it is. */
  reload(): void {
    this.running?.unsubscribe();
    this.running = this.requests.load(this.read()({ ...this.period }), (points) => {
      if (Array.isArray(points)) this.chart = this.chartOf(points);
    });
  }

  /** An emptied box leaves the last year in force. */
  protected chooseYear(year: number | null): void {
    if (!year) return;
    this.period.year = year;
    this.reload();
  }

  private chartOf(points: RateChartPoint[]): Chart {
    return {
      ...rateChart(points, this.translate),
      wholeNumbers: this.wholeNumbers(),
      valueTitle: this.translate.instant(this.valueTitleKey()),
      categoryTitle: this.translate.instant(CATEGORY_TITLES[this.period.frequency] ?? 'reportRate.months'),
    };
  }
}
