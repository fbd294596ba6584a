import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { BaseComponent } from '@app/core/base/base-component';
import { KeyValue } from '@app/core/data/key-value';
import { FrequencyType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import type { RatePeriod } from '@app/shared/rate-report/rate-records';
import { RateReportComponent } from '@app/shared/rate-report/rate-report.component';
import { ConfessionRatePeriod } from '../records/report-records';
import { ConfessionReportService } from './confession-report.service';

/** How many confessions there were in each month or year. */
@Component({
  imports: [RateReportComponent],
  template: `<pn-rate-report
    titleKey="reports.confessionRateReport"
    valueTitleKey="reportRate.confessions"
    fileName="Confession Rate Report"
    wholeNumbers
    [frequencies]="filtersList"
    [read]="read"
  />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfessionRateComponent extends BaseComponent implements OnInit {
  private readonly service = inject(ConfessionReportService);
  private readonly texts = inject(TranslateService);

  protected readonly filtersList = [
    new KeyValue<FrequencyType, string>(FrequencyType.Yearly, this.texts.instant('reportRate.yearly')),
    new KeyValue<FrequencyType, string>(FrequencyType.Monthly, this.texts.instant('reportRate.monthly')),
  ];
  protected readonly read = ({ year, frequency }: RatePeriod) =>
    this.service.readConfessionRate({
      year,
      newConfessionRateFilter: frequency === FrequencyType.Yearly ? ConfessionRatePeriod.Yearly : ConfessionRatePeriod.Monthly,
    });

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
  }
}
