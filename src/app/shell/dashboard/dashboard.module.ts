import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';
import { DashboardComponent } from './dashboard.component';
import { DashboardEffects } from './dashboard.effects';
import { dashboardFeature } from './dashboard.state';

/** The dashboard with its part of the store. */
@NgModule({
  imports: [RouterModule.forChild([{ path: '', component: DashboardComponent }])],
  providers: [provideState(dashboardFeature), provideEffects(DashboardEffects)],
})
export class DashboardModule {}
