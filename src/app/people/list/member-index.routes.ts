import type { Routes } from '@angular/router';
import { MemberIndexPageComponent } from './member-index-page.component';

export const memberIndexRoutes: Routes = [
  { path: '', pathMatch: 'full', component: MemberIndexPageComponent },
  { path: 'Index', component: MemberIndexPageComponent },
];
