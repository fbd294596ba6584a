import { Routes } from '@angular/router';
import { ExceptionComponent } from '@app/shared/exception/exception.component';
import { HttpError404Component } from './http-error-404.component';
import { NotAuthorizedComponent } from './not-authorized.component';

/** Letter case counts. A path that isn't here goes on to the page that says so. */
export const CorePagesRoutes: Routes = [
  { path: 'Dashboard', loadChildren: () => import('../dashboard/dashboard.module').then((file) => file.DashboardModule) },
  { path: 'FollowUp', loadChildren: () => import('@app/follow-up/follow-up.routes').then((file) => file.followUpRoutes) },
  {
    path: 'Contributions/OnlineGiving',
    loadChildren: () => import('@app/giving/online/staff/online-giving.routes').then((file) => file.onlineGivingRoutes),
  },
  { path: 'Group', loadChildren: () => import('@app/people/groups/group.module').then((file) => file.GroupModule) },
  { path: 'Member', loadChildren: () => import('@app/people/list/member-index.routes').then((file) => file.memberIndexRoutes) },
  {
    path: 'Contributions',
    loadChildren: () => import('@app/giving/contributions/contributions.routes').then((file) => file.contributionRoutes),
  },
  { path: 'Settings', loadChildren: () => import('@app/admin/settings/settings.routes').then((file) => file.settingsRoutes) },
  { path: 'Churches', loadChildren: () => import('@app/admin/churches/churches.routes').then((file) => file.churchesRoutes) },
  {
    path: 'ChurchSettings',
    loadChildren: () => import('@app/admin/churches/churches.routes').then((file) => file.churchSettingsRoutes),
  },
  {
    path: 'Import',
    pathMatch: 'full',
    loadComponent: () => import('@app/admin/drawn-pages/import.component').then((file) => file.ImportComponent),
  },
  { path: 'Import', loadChildren: () => import('@app/admin/imports/imports.routes').then((file) => file.importRoutes) },
  { path: 'Report', loadChildren: () => import('@app/reports/report.routes').then((file) => file.ReportRoutes) },
  { path: 'Tools', loadChildren: () => import('@app/admin/tools/tools-index.component').then((file) => file.toolsRoutes) },
  {
    path: 'Calendar',
    loadComponent: () => import('@app/events/calendar/calendar-page.component').then((file) => file.CalendarPageComponent),
  },
  {
    path: 'Error',
    children: [
      { path: 'NotAuthorized', component: NotAuthorizedComponent },
      { path: 'Exception', component: ExceptionComponent },
      { path: 'HttpError404', component: HttpError404Component },
    ],
  },
  {
    path: 'ManageMemberFields',
    loadChildren: () => import('@app/people/field-settings/field-settings.routes').then((file) => file.fieldSettingsRoutes),
  },
  {
    path: 'Event',
    loadComponent: () => import('@app/events/lists/list-events.component').then((file) => file.ListEventsComponent),
  },
  {
    path: 'EventDetails/:id',
    loadComponent: () => import('@app/events/details/event-details.component').then((file) => file.EventDetailsComponent),
  },
  {
    path: 'Instances/:id',
    loadComponent: () => import('@app/events/details/instances-list.component').then((file) => file.InstancesListComponent),
  },
  {
    path: 'Integration',
    loadComponent: () => import('@app/integrations/integration.component').then((file) => file.IntegrationComponent),
  },
  {
    path: 'Notifications',
    loadChildren: () => import('../notifications/notifications.module').then((file) => file.NotificationsModule),
  },
  {
    path: 'NotificationsSettings',
    loadChildren: () =>
      import('@app/admin/notifications/notifications-settings.component').then((file) => file.notificationsSettingsRoutes),
  },
  {
    path: 'MemberAccess',
    loadChildren: () => import('@app/member/access-settings/member-access.module').then((file) => file.MemberAccessModule),
  },
  {
    path: 'MemberRequests',
    loadChildren: () => import('@app/member/requests/member-requests.routes').then((file) => file.memberRequestsRoutes),
  },
];
