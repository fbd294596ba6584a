import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Chart, ChartPoint } from '../../chart/chart';
import { ChartComponent } from '../../chart/chart.component';

const sundays = ['03/03/2024', '10/03/2024', '17/03/2024', '24/03/2024', '31/03/2024'];
const funds = [
  { name: 'General', values: [1250, 980, 1410, 1320, 2100] },
  { name: 'Building <b>fund</b>', values: [300, 520, 0, 410, 760] },
];

@Component({
  imports: [ChartComponent],
  template: `<p>Clicked: {{ clicked ? clicked.seriesName + ' on ' + clicked.category : 'nothing' }}</p>
    <div class="row g-3">
      @for (chart of charts; track chart) {
        <div class="col-12 col-xl-6"><pn-chart [chart]="chart" [fileName]="chart.title!" (pointClick)="clicked = $event" /></div>
      }
    </div>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChartsGallery {
  clicked?: ChartPoint;
  readonly charts: Chart[] = [
    {
      kind: 'stacked',
      title: 'Attendance',
      categories: sundays,
      series: [
        { name: 'Males', values: [12, 15, 9, 14, 18] },
        { name: 'Females', values: [14, 11, 13, 17, 19] },
      ],
      legend: 'bottom',
      valueTitle: 'People',
      labelRotation: -60,
      wholeNumbers: true,
      totals: true,
      band: { from: 28.3, to: 28.5 },
      isClickable: true,
    },
    {
      kind: 'line',
      title: 'Funds',
      categories: sundays,
      series: funds,
      legend: 'side',
      valueText: (value) => `$${value}`,
      label: ({ value }) => `$${value}`,
    },
    {
      kind: 'columns',
      title: 'Age',
      categories: ['0-12', '13-18', 'الكبار'],
      series: [{ values: [2, 3, 1] }],
      wholeNumbers: true,
    },
    { kind: 'donut', title: 'Attendees', categories: ['Came', 'Stayed away'], series: [{ values: [9, 3] }], legend: 'bottom' },
    {
      kind: 'pie',
      title: 'Meals',
      categories: ['Fish', 'Vegetarian', 'Chicken'],
      series: [{ values: [5, 12, 7] }],
      legend: 'bottom',
      label: ({ percent, value }) => `${percent.toFixed(2)} % (${value})`,
    },
    { kind: 'line', title: 'Nothing', categories: [], series: [] },
  ];
}
