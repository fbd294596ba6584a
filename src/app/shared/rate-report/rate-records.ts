import type { FrequencyType } from '@app/core/enums/enums';

/** One column of a rate chart: a week, a month, a year or an occurrence. */
export interface RateChartPoint {
  Key: string;
  DateKeyString: string;
  MalesCount: number;
  FemalesCount: number;
  UnknownCount: number;
}

/** Weekly means the weeks of `month`, monthly the months of `year`; both are kept while they don't matter. */
export interface RatePeriod {
  frequency: FrequencyType;
  year: number;
  month: number;
}
