import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { DashboardCard } from './dashboard-card';
import { DashboardStatisticWidgetComponent } from './dashboard-statistic-widget.component';

/** A dashboard's tile; it waits under a veil until its figure arrives. */
@Component({
  selector: 'pn-dashboard-card',
  imports: [DashboardStatisticWidgetComponent],
  template: `@if (card) {
      <pn-dashboard-statistic [model]="card" />
    } @else {
      <div class="pn-busy"></div>
    }`,
  styleUrl: './dashboard-card.component.scss',
  host: { '[attr.aria-busy]': '!card' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DashboardCardComponent {
  @Input() card?: DashboardCard | null;
}
