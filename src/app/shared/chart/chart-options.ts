import type { EChartsOption, SeriesOption } from 'echarts';
import { escapeHtml } from '@app/core/translate/escape-values';
import { setChartMajorUnit } from '@app/core/utilities/chart-major-unit';
import { Chart, ChartPoint, isRound, pointOf } from './chart';

/** Where and how the chart is drawn at the moment. */
export interface ChartView {
  width: number;
  isRtl: boolean;
  /** The names that were switched off in the legend. */
  hidden: readonly string[];
  /** The value of one of the look's custom properties: a drawing that is saved as a picture can't refer to them. */
  token(name: string): string;
}

/** What the library tells a formatter of the point. */
type Drawn = { seriesIndex?: number; dataIndex: number };

const COLORS = ['#139EAB', '#F5A623', '#5B6BD6', '#D9577B', '#4E9F50', '#9A62C7', '#B5A623', '#E0703A', '#0E6C75', '#8A939C'];
const NARROW = 600;
const LEGEND_HEIGHT = 36;
const LEGEND_WIDTH = 170;

/** Puts a chart into the drawing library's terms. */
export function chartOptions(chart: Chart, view: ChartView): EChartsOption {
  const legend = chart.legend === 'side' && view.width < NARROW ? 'bottom' : chart.legend;
  const end = view.isRtl ? 'left' : 'right';
  const top = chart.title ? 40 : 8;
  const room = {
    top: top + (legend === 'top' ? LEGEND_HEIGHT : 0) + 16,
    bottom: 8 + (legend === 'bottom' ? LEGEND_HEIGHT : 0),
    left: 12,
    right: 12,
    ...(legend === 'side' && { [end]: LEGEND_WIDTH }),
  };
  const first = chart.colors ?? [];
  const place = { top: { top }, bottom: { bottom: 4 }, side: { top: 'middle', [end]: 4, orient: 'vertical' as const } };
  return {
    color: [...first, ...COLORS.filter((color) => !first.some((one) => one.toUpperCase() === color))],
    textStyle: { fontFamily: view.token('--font'), color: view.token('--text-soft') },
    animationDuration: 300,
    title: {
      text: chart.title,
      top: 8,
      textStyle: { fontSize: 15, fontWeight: 600, color: view.token('--text'), width: view.width - 24, overflow: 'truncate' },
    },
    legend: {
      show: !!legend,
      type: 'scroll',
      icon: 'roundRect',
      itemWidth: 14,
      align: view.isRtl ? 'right' : 'left',
      data: isRound(chart) ? [...chart.categories] : chart.series.map(({ name }) => name ?? ''),
      selected: Object.fromEntries(view.hidden.map((name) => [name, false])),
      textStyle: { color: view.token('--text') },
      formatter: (name: string) => cut(name, 20),
      ...(legend && place[legend]),
    },
    tooltip: { confine: true, formatter: (drawn) => tooltipOf(chart, pointAt(chart, drawn as Drawn)) },
    ...(isRound(chart)
      ? { series: [{ ...slices(chart, view), ...room }] }
      : {
          grid: { ...room, outerBoundsMode: 'same', outerBoundsContain: 'all' },
          ...axes(chart, view),
          series: rows(chart, view),
        }),
  };
}

/** Tooltips are the one place where the library takes markup. */
export function tooltipOf(chart: Chart, point: ChartPoint): string {
  const value = chart.valueText?.(point.value) ?? point.value;
  const usual = isRound(chart)
    ? `${point.category}: ${value} (${Math.round(point.percent)}%)`
    : `${point.category}\n${chart.series.length > 1 ? `${point.seriesName}: ` : ''}${value}`;
  const lines = (chart.tooltip?.(point) ?? usual).split('\n');
  return lines.map((line) => `<div dir="auto">${escapeHtml(line)}</div>`).join('');
}

/** A round end above the largest count, and about ten whole steps up to it. */
export function wholeNumberAxis(largest: number): { max: number; interval: number } {
  const round = largest < 10 ? 1 : largest < 100 ? 10 : 10 ** Math.floor(Math.log10(largest)) / 2;
  const axis = { max: (Math.floor(largest / round) + 1) * round, majorUnit: 1 };
  setChartMajorUnit(axis);
  return { max: axis.max, interval: axis.majorUnit };
}

function axes(chart: Chart, view: ChartView): EChartsOption {
  const heights = chart.kind === 'stacked' ? stackSums(chart) : chart.series.flatMap(({ values }) => values);
  const soft = { color: view.token('--text-soft') };
  return {
    xAxis: {
      type: 'category',
      data: [...chart.categories],
      inverse: view.isRtl,
      name: chart.categoryTitle,
      nameLocation: 'middle',
      nameGap: 32,
      axisLine: { lineStyle: { color: view.token('--line-strong') } },
      nameTextStyle: soft,
      axisLabel: {
        ...soft,
        rotate: (chart.labelRotation ?? 0) * (view.isRtl ? 1 : -1),
        formatter: (name: string) => cut(name, 24),
      },
    },
    yAxis: {
      type: 'value',
      position: view.isRtl ? 'right' : 'left',
      name: chart.valueTitle,
      nameLocation: 'middle',
      nameGap: 36,
      nameTextStyle: soft,
      splitLine: { lineStyle: { color: view.token('--line') } },
      // The library's own "1,000" reads as one in most languages.
      axisLabel: { ...soft, formatter: (value: number) => chart.valueText?.(value) ?? String(value) },
      ...(chart.wholeNumbers && wholeNumberAxis(heights.reduce((a, b) => Math.max(a, b), 0))),
      ...(chart.max !== undefined && { min: 0, max: chart.max }),
    },
  };
}

function rows(chart: Chart, view: ChartView): SeriesOption[] {
  const stack = chart.kind === 'stacked' ? 'all' : undefined;
  // The edge keeps a figure readable where it lies over a line.
  const edge = { textBorderColor: view.token('--surface'), textBorderWidth: 3 };
  const above = { position: 'top', color: view.token('--text'), ...edge } as const;
  const drawn = chart.series.map(({ name, values, color }): SeriesOption => ({
    ...(chart.kind === 'line'
      ? { type: 'line', smooth: true, smoothMonotone: 'x', symbolSize: 8, showAllSymbol: true }
      : { type: 'bar', stack, barMaxWidth: 40 }),
    name,
    color,
    data: [...values],
    cursor: chart.isClickable ? 'pointer' : 'default',
    label: { ...above, show: !!chart.label, formatter: (point: Drawn) => chart.label?.(pointAt(chart, point)) ?? '' },
    labelLayout: { hideOverlap: true },
  }));
  // The totals and the band hang on series of their own, so that they don't depend on which series has a height or shows.
  if (chart.totals && !chart.series.some(({ name }) => view.hidden.includes(name ?? ''))) {
    const sums = stackSums(chart);
    const label = { ...above, show: true, fontWeight: 600, formatter: ({ dataIndex }: Drawn) => String(sums[dataIndex]) };
    drawn.push({ type: 'bar', stack, silent: true, data: sums.map(() => 0), label, labelLayout: { hideOverlap: true } });
  }
  if (chart.band) {
    const color = view.token('--good');
    const itemStyle = { color, borderColor: color, borderWidth: 1 };
    drawn.push({
      type: 'line',
      markArea: { silent: true, itemStyle, data: [[{ yAxis: chart.band.from }, { yAxis: chart.band.to }]] },
    });
  }
  return drawn;
}

function slices(chart: Chart, view: ChartView) {
  const isInside = chart.kind === 'donut' || view.width < NARROW;
  return {
    type: 'pie' as const,
    radius: chart.kind === 'donut' ? ['50%', '92%'] : isInside ? '92%' : '75%',
    clockwise: !view.isRtl,
    cursor: chart.isClickable ? 'pointer' : 'default',
    itemStyle: { borderColor: view.token('--surface'), borderWidth: 2 },
    data: chart.categories.map((name, index) => ({ name, value: chart.series[0].values[index] })),
    // A slice without room has its tooltip and its place in the legend.
    minShowLabelAngle: isInside ? 12 : 1,
    label: {
      ...(isInside ? { position: 'inside' as const, fontWeight: 600 } : { color: view.token('--text') }),
      formatter: (drawn: Drawn) => {
        const point = pointAt(chart, drawn);
        return chart.label?.(point) ?? String(point.value);
      },
    },
  };
}

const pointAt = (chart: Chart, { seriesIndex = 0, dataIndex }: Drawn) => pointOf(chart, seriesIndex, dataIndex);

const stackSums = ({ categories, series }: Chart) =>
  categories.map((_, index) => series.reduce((sum, { values }) => sum + (values[index] ?? 0), 0));

const cut = (name: string, length: number) => (name.length > length ? `${name.slice(0, length - 1)}…` : name);
