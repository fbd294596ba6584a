import { expect, test } from 'vitest';
import { Chart, pointOf } from './chart';
import { tooltipOf, wholeNumberAxis } from './chart-options';

test.each([
  [0, 1, 1],
  [3, 4, 1],
  [9, 10, 1],
  [37, 40, 4],
  [120, 150, 15],
])('counts up to %i get an axis to %i in steps of %i', (largest, max, interval) =>
  expect(wholeNumberAxis(largest)).toEqual({ max, interval }),
);

test('a slice tells its share, and its name is never markup', () => {
  const chart: Chart = { kind: 'donut', categories: ['<img src=x onerror=alert(1)>', 'Others'], series: [{ values: [3, 9] }] };
  const tooltip = document.createElement('div');
  tooltip.innerHTML = tooltipOf(chart, pointOf(chart, 0, 0));
  expect(tooltip.textContent).toBe('<img src=x onerror=alert(1)>: 3 (25%)');
});
