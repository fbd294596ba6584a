export interface ChartAxis {
  max: number;
  majorUnit: number;
}

/** Gives a value axis about ten steps, or leaves a low one as it is. Tells whether the chart has to be drawn again. */
export function setChartMajorUnit(axis: ChartAxis): boolean {
  const step = Math.round(axis.max / 10);
  if (step <= 0 || step === axis.majorUnit) return false;
  axis.majorUnit = step;
  return true;
}
