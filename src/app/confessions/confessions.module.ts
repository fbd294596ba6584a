import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';

const waitingList = () => import('./waiting/waiting.component').then((file) => file.WaitingComponent);
const register = () => import('./register/confession.component').then((file) => file.ConfessionComponent);

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/Confessions/Confession' },
  ...['ConfessionsWaiting', 'ConfessionsWaiting/Index'].map((path) => ({ path, loadComponent: waitingList })),
  ...['Confession', 'Confession/Index', 'Confession/Confession'].map((path) => ({ path, loadComponent: register })),
  {
    path: 'Report/Confession',
    loadComponent: () => import('./reports/confession-report.component').then((file) => file.ConfessionReportComponent),
  },
  {
    path: 'Report/ConfessionRate',
    loadComponent: () => import('./reports/confession-rate.component').then((file) => file.ConfessionRateComponent),
  },
  {
    path: 'Report/LateConfessionMembers',
    loadComponent: () =>
      import('./reports/late-confession-members.component').then((file) => file.LateConfessionMembersComponent),
  },
  { path: 'Dashboard', pathMatch: 'full', redirectTo: '/Core/Dashboard' },
  { path: 'Dashboard/Index', pathMatch: 'full', redirectTo: '/Core/Dashboard' },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ConfessionsModule {}
