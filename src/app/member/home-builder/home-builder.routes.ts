import { Routes } from '@angular/router';
import { provideGuestCards } from '@app/public';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { provideHome } from '../home/home.effects';
import { DashboardBuilderComponent } from './dashboard-builder.component';

export const homeBuilderRoutes: Routes = [
  {
    path: '',
    component: DashboardBuilderComponent,
    canDeactivate: [CanDeactivateGuard],
    providers: [provideGuestCards(), provideHome()],
  },
];
