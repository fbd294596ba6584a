import { Routes } from '@angular/router';
import { Actions } from '@app/core/constants/actions';
import { ServiceIdGuard } from '@app/core/guards/service-id.guard';
import { staffGuard } from '@app/core/guards/staff.guard';
import { forStaff } from '@app/core/start/for-staff';
import { approvalGuard } from './layout/approval.guard';
import { EmptyPageComponent } from './layout/empty-page.component';
import { FirstPageGuard } from './layout/first-page.guard';
import { PageNotImplementedComponent } from './layout/page-not-implemented.component';
import { SecureLayoutComponent } from './layout/secure-layout.component';

/** Loaded when first asked for, not in the background after the start. */
const rarelyUsed = { noPreload: true };

/** The areas of the church service whose id begins the address. */
export const secureRoutes: Routes = [
  {
    path: '',
    component: SecureLayoutComponent,
    canActivate: [ServiceIdGuard, approvalGuard],
    // Also on the way from one page to the next: Back may lead to an address without the id.
    runGuardsAndResolvers: 'always',
    children: [
      { path: 'EmptyPage', component: EmptyPageComponent },
      // The member's elections and pages of cards are listed on the home page.
      ...['', '/Core', '/pages', `/${Actions.Elections.memberElectionsBase}`].map((path) => ({
        path: `:serviceId${path}`,
        pathMatch: 'full' as const,
        canActivate: [FirstPageGuard],
        children: [],
      })),
      forStaff({
        path: ':serviceId/Core',
        canActivateChild: [staffGuard],
        loadChildren: () => import('./core-pages/core-pages.module').then((file) => file.CorePagesModule),
      }),
      forStaff({
        path: ':serviceId/Meetings',
        canActivateChild: [staffGuard],
        loadChildren: () => import('@app/attendance/meetings.routes').then((file) => file.meetingsRoutes),
      }),
      {
        path: ':serviceId/Confessions',
        loadChildren: () => import('@app/confessions/confessions.module').then((file) => file.ConfessionsModule),
        data: rarelyUsed,
      },
      {
        path: ':serviceId/Account',
        loadChildren: () => import('@app/account/account.module').then((file) => file.AccountModule),
      },
      forStaff({
        path: ':serviceId/FormsList',
        canActivateChild: [staffGuard],
        loadChildren: () => import('@app/forms/list/forms.routes').then((file) => file.formsRoutes),
      }),
      {
        path: ':serviceId/articles',
        loadChildren: () => import('@app/articles/article.routes').then((file) => file.articleRoutes),
      },
      {
        path: `:serviceId/${Actions.Elections.listElections}`,
        loadChildren: () => import('@app/elections/admin-elections.module').then((file) => file.AdminElectionsModule),
        data: rarelyUsed,
      },
      {
        path: ':serviceId/Admin',
        loadChildren: () => import('@app/admin/drawn-pages/drawn-pages.routes').then((file) => file.adminRoutes),
        data: rarelyUsed,
      },
      {
        path: ':serviceId',
        loadChildren: () => import('@app/member/my-profile.module').then((file) => file.MyProfileModule),
        data: rarelyUsed,
      },
      { path: '**', component: PageNotImplementedComponent },
    ],
  },
];
