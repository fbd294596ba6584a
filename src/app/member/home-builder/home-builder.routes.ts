import { Routes } from '@angular/router';
import { provideGuestCards } from '@app/public';
import { provideHome } from '../home/home.effects';
import { DashboardBuilderComponent } from './dashboard-builder.component';

export const homeBuilderRoutes: Routes = [
  { path: '', component: DashboardBuilderComponent, providers: [provideGuestCards(), provideHome()] },
];
