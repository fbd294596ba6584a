import { Routes } from '@angular/router';
import { notBuiltYet } from '@app/core/start/not-built-yet';
import { ReportIndexComponent } from './index-page/report-index.component';
import { reportsStore } from './index-page/reports.store';

const index = { pathMatch: 'full', component: ReportIndexComponent, providers: reportsStore.providers } as const;

/** No guards: the service decides which reports a user is offered, and refuses the data of the others. */
export const ReportRoutes: Routes = [
  { path: '', ...index },
  { path: 'Index', ...index },

  { path: 'Birthday', loadChildren: notBuiltYet('') },

  { path: 'Marriage', loadChildren: notBuiltYet('') },

  {
    path: 'FollowUp',
    loadComponent: () => import('@app/follow-up/reports/follow-up-report.component').then((file) => file.FollowUpReportComponent),
  },

  { path: 'GeographicalDistribution', loadChildren: notBuiltYet('') },

  {
    path: 'NewMembersRate',
    loadComponent: () => import('./people/new-members-rate.component').then((file) => file.NewMembersRateComponent),
  },

  { path: 'Family', loadChildren: notBuiltYet('') },

  { path: 'SMS', loadChildren: notBuiltYet('', ':smsId') },

  { path: 'Email', loadChildren: notBuiltYet('') },

  { path: 'ArchivedMembers', loadChildren: notBuiltYet('') },

  { path: 'Notification', loadChildren: notBuiltYet('') },

  { path: 'households', loadChildren: notBuiltYet('') },

  { path: 'PeopleCount', loadChildren: notBuiltYet('') },

  { path: 'Log', loadChildren: notBuiltYet('') },

  { path: 'RegistrationLog', loadChildren: notBuiltYet('') },

  { path: 'ListDeletedMember', loadChildren: notBuiltYet('') },

  { path: 'ListUserAccessLogs', loadChildren: notBuiltYet('') },

  {
    path: 'FollowUpStatistics',
    loadComponent: () =>
      import('@app/follow-up/reports/followup-statistics.component').then((file) => file.FollowupStatisticsComponent),
  },

  { path: 'HomeChurchLogs', loadChildren: notBuiltYet('') },
];
