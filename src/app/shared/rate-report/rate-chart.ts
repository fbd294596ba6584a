import type { TranslateService } from '@app/core/translate/translate.service';
import { Chart } from '../chart/chart';
import { RateChartPoint } from './rate-records';

/** Men, women and people of unknown gender, stacked in this order, with their sum on top. */
export function rateChart(points: readonly RateChartPoint[], translate: Pick<TranslateService, 'instant'>): Chart {
  return {
    kind: 'stacked',
    totals: true,
    legend: 'top',
    drawsEmpty: true,
    categories: points.map((point) => point.DateKeyString),
    series: [
      { name: translate.instant('reportRate.malesCount'), color: '#139EAB', values: points.map((point) => point.MalesCount) },
      { name: translate.instant('reportRate.femalesCount'), color: '#F5A623', values: points.map((point) => point.FemalesCount) },
      { name: translate.instant('gender.unknown'), color: '#B5A623', values: points.map((point) => point.UnknownCount) },
    ],
  };
}
