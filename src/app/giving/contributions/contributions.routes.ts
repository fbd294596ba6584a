import { Routes } from '@angular/router';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';

export const contributionRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    loadComponent: () => import('./list/contributions.component').then((file) => file.ContributionsComponent),
  },
  {
    path: 'Add',
    canDeactivate: [CanDeactivateGuard],
    loadComponent: () => import('./entry/add-contribution.component').then((file) => file.AddContributionComponent),
  },
  { path: 'Funds', loadComponent: () => import('./books/funds.component').then((file) => file.FundsComponent) },
  { path: 'Batches', loadComponent: () => import('./books/batches.component').then((file) => file.BatchesComponent) },
  { path: 'PaymentMethods', loadComponent: () => import('./books/methods.component').then((file) => file.MethodsComponent) },
  { path: 'Envelopes', loadComponent: () => import('./books/envelopes.component').then((file) => file.EnvelopesComponent) },
];
