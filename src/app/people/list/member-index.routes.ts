import type { Routes } from '@angular/router';
import { MemberIndexPageComponent } from './member-index-page.component';

export const memberIndexRoutes: Routes = [
  { path: '', pathMatch: 'full', component: MemberIndexPageComponent },
  { path: 'Index', component: MemberIndexPageComponent },
  { path: 'Merge', loadComponent: () => import('../merge/merge-members.component').then((file) => file.MergeMembersComponent) },
  {
    path: 'transfer',
    loadComponent: () => import('../transfer/transfer-people-setup.component').then((file) => file.TransferPeopleSetupComponent),
  },
];
