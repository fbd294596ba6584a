import type { Routes } from '@angular/router';
import { AdminComponent } from './admin.component';
import { ChurchServicesComponent } from './church-services.component';

export const adminRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/Admin/Index' },
  { path: 'Index', component: AdminComponent },
  { path: 'ChurchServices', component: ChurchServicesComponent },
];
