import { NgModule } from '@angular/core';
import { DashboardCardComponent } from './dashboard-card.component';
import { DashboardStatisticWidgetComponent } from './dashboard-statistic-widget.component';

@NgModule({
  imports: [DashboardCardComponent, DashboardStatisticWidgetComponent],
  exports: [DashboardCardComponent, DashboardStatisticWidgetComponent],
})
export class DashboardCardModule {}
