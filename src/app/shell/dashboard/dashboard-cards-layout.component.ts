import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';
import { DashboardCardComponent } from '@app/shared/dashboard-card/dashboard-card.component';

/** The church's figures, as many beside each other as the window has room for. */
@Component({
  selector: 'pn-dashboard-card-layout',
  imports: [DashboardCardComponent],
  template: `
    @for (card of dashboardCards; track $index) {
      <pn-dashboard-card [card]="card" />
    }
  `,
  styleUrl: './dashboard-cards-layout.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardCardsLayoutComponent {
  @Input() dashboardCards: readonly DashboardCard[] = [];
}
