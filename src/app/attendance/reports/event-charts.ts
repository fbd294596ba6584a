import type { KeyValue } from '@app/core/data/key-value';
import type { TranslateService } from '@app/core/translate/translate.service';
import type { Chart, ChartPoint } from '@app/shared/chart/chart';
import { rateChart } from '@app/shared/rate-report/rate-chart';
import type { RateChartPoint } from '@app/shared/rate-report/rate-records';
import type { GroupAttendanceStatistics } from '../records/reports';

/** One column for each date, with a stripe at the average of men and women together. */
export function occurrenceColumns(points: RateChartPoint[], translate: TranslateService): Chart {
  const chart = rateChart(points, translate);
  const hasUnknown = points.some((point) => point.UnknownCount > 0);
  const average = points.reduce((sum, point) => sum + point.MalesCount + point.FemalesCount, 0) / points.length;
  return {
    ...chart,
    series: hasUnknown ? chart.series : chart.series.slice(0, 2),
    totals: hasUnknown,
    band: points.length ? { from: average - average / 300, to: average + average / 300 } : undefined,
    title: translate.instant('member.AttendanceRateLabel'),
    valueTitle: translate.instant('reportRate.attendance'),
    legend: 'bottom',
    labelRotation: -60,
    isClickable: true,
  };
}

export function countColumns(counts: KeyValue<string, number>[], title: string, valueTitle: string): Chart {
  const series = [{ color: '#139EAB', values: counts.map(({ Value }) => Value) }];
  return { kind: 'columns', title, valueTitle, wholeNumbers: true, categories: counts.map(({ Key }) => Key), series };
}

export function donut(slices: KeyValue<number, string>[], title: string): Chart {
  return {
    kind: 'donut',
    title,
    legend: 'bottom',
    colors: ['#139eab', '#02d3e1', '#0e6c75'],
    categories: slices.map(({ Value }) => Value),
    series: [{ values: slices.map(({ Key }) => Number(Key)) }],
    label: ({ value }) => `${value}`,
    tooltip: ({ category, value, percent }) => `${category}: ${value} (${Math.round(percent)}%)`,
  };
}

export function groupLine({ Name, Dates, ScheduleGroupStatistics: points }: GroupAttendanceStatistics): Chart {
  const share = ({ index }: ChartPoint) => `${points[index].Counts}/${points[index].TotalCount}`;
  return {
    kind: 'line',
    title: Name,
    max: 100,
    labelRotation: -60,
    categories: Dates,
    series: [{ name: Name, color: 'green', values: points.map(({ Percentage }) => Percentage) }],
    valueText: (value) => `${value} %`,
    label: share,
    tooltip: (point) => `${point.value}% (${share(point)})`,
  };
}
