/** One column, point or slice. */
export interface ChartPoint {
  /** Positions in `series` and in `categories`, by which a screen finds its own record. */
  seriesIndex: number;
  index: number;
  seriesName: string;
  category: string;
  value: number;
  /** Of the series' sum, from 0 to 100. */
  percent: number;
}

export interface ChartSeries {
  name?: string;
  /** One for each category. */
  values: readonly number[];
  color?: string;
}

/** What a chart shows. All texts are translated already and plain: a name is never read as markup. */
export interface Chart {
  /** A pie or donut has one series, whose slices are the categories. */
  kind: 'columns' | 'stacked' | 'line' | 'pie' | 'donut';
  categories: readonly string[];
  series: readonly ChartSeries[];
  title?: string;
  /** None unless named; "side" goes to the bottom where there is little room. */
  legend?: 'top' | 'bottom' | 'side';
  /** The first colours of the slices or series; the rest come from the chart's own. */
  colors?: readonly string[];
  categoryTitle?: string;
  valueTitle?: string;
  /** Degrees, such as -60, for long labels. */
  labelRotation?: number;
  /** Counts: the value axis has about ten whole steps. */
  wholeNumbers?: boolean;
  max?: number;
  /** The sum over each stack, while all series show. */
  totals?: boolean;
  /** A stripe across the values, such as the average. */
  band?: { from: number; to: number };
  /** The pointer shows that `pointClick` leads somewhere. */
  isClickable?: boolean;
  /** Without data the axes and the legend stay, in place of the note that there is nothing. */
  drawsEmpty?: boolean;
  /** A value on the axis and in the usual tooltip, such as an amount with its currency. */
  valueText?: (value: number) => string;
  /** A text at every point. */
  label?: (point: ChartPoint) => string;
  /** May have several lines. */
  tooltip?: (point: ChartPoint) => string;
}

export const isRound = ({ kind }: Chart): boolean => kind === 'pie' || kind === 'donut';

export function hasData(chart: Chart): boolean {
  if (!chart.categories.length || !chart.series.some(({ values }) => values.length)) return false;
  return !isRound(chart) || chart.series[0].values.some((value) => value > 0);
}

export function pointOf({ categories, series }: Chart, seriesIndex: number, index: number): ChartPoint {
  const { name = '', values } = series[seriesIndex];
  const sum = values.reduce((all, value) => all + value, 0);
  const value = values[index] ?? 0;
  return { seriesIndex, index, seriesName: name, category: categories[index], value, percent: sum ? (100 * value) / sum : 0 };
}
