/*
 * Maps the addresses of the reports to their screens. The index is part of the bundle that holds
 * these routes, while each report is fetched by an `import()` that runs when its route is first
 * opened. Moving such an import to the top of the file would load the report with the routes.
 * Paths are matched with their case, so 'households' and 'PeopleCount' must be linked just as they
 * are written.
 */
import { Routes } from '@angular/router';
import { ReportIndexComponent } from './index-page/report-index.component';
import { reportsStore } from './index-page/reports.store';

/**
 * Shared by the empty path and 'Index'. `as const` keeps 'full' a literal, which the type of a
 * route demands; as a plain string it would not compile. Angular gives each route with providers
 * its own injector, so the two paths don't share one.
 */
const index = { pathMatch: 'full', component: ReportIndexComponent, providers: reportsStore.providers } as const;

/** No guards: the service decides which reports a user is offered, and refuses the data of the others. */
export const ReportRoutes: Routes = [
  { path: '', ...index },
  { path: 'Index', ...index },

  {
    path: 'Birthday',
    // The same component serves 'Marriage'. The routes pass no data, so nothing but the path tells
    // the two reports apart.
    loadComponent: () => import('./people/member-report.component').then((file) => file.MemberReportComponent),
  },

  {
    path: 'Marriage',
    loadComponent: () => import('./people/member-report.component').then((file) => file.MemberReportComponent),
  },

  {
    path: 'FollowUp',
    // Belongs to the follow-up feature, and only its address is under the reports.
    loadComponent: () => import('@app/follow-up/reports/follow-up-report.component').then((file) => file.FollowUpReportComponent),
  },

  {
    path: 'GeographicalDistribution',
    loadComponent: () =>
      import('./people/geographical-distribution.component').then((file) => file.GeographicalDistributionComponent),
  },

  {
    path: 'NewMembersRate',
    // The chart of people who joined over time; the table of totals for each ministry is under
    // 'PeopleCount'.
    loadComponent: () => import('./people/new-members-rate.component').then((file) => file.NewMembersRateComponent),
  },

  { path: 'Family', loadComponent: () => import('./people/family.component').then((file) => file.FamilyComponent) },

  {
    path: 'SMS',
    // The replies are a child route, so 'SMS/12' keeps this component alive and shows the replies
    // in its router outlet.
    loadComponent: () => import('./messages/sms.component').then((file) => file.SmsComponent),
    children: [
      {
        path: ':smsId',
        // The id reaches the component as text: 'SMS/12' gives '12', not 12.
        loadComponent: () => import('./messages/sms-replies.component').then((file) => file.SmsRepliesComponent),
      },
    ],
  },

  { path: 'Email', loadComponent: () => import('./messages/email.component').then((file) => file.EmailComponent) },

  {
    path: 'ArchivedMembers',
    loadComponent: () => import('./people/archived-member-report.component').then((file) => file.ArchivedMemberReportComponent),
  },

  {
    path: 'Notification',
    loadComponent: () => import('./messages/notification.component').then((file) => file.NotificationComponent),
  },

  { path: 'households', loadComponent: () => import('./people/households.component').then((file) => file.HouseholdsComponent) },

  {
    path: 'PeopleCount',
    // The names of path and component differ here: this opens the table of ministries, not the
    // chart of 'NewMembersRate'.
    loadComponent: () => import('./people/new-people-rate.component').then((file) => file.NewPeopleRateComponent),
  },

  { path: 'Log', loadComponent: () => import('./logs/log.component').then((file) => file.LogComponent) },

  {
    path: 'RegistrationLog',
    loadComponent: () => import('./logs/registration-log.component').then((file) => file.RegistrationLogComponent),
  },

  {
    path: 'ListDeletedMember',
    loadComponent: () => import('./people/delete-member-report.component').then((file) => file.DeleteMemberReportComponent),
  },

  {
    path: 'ListUserAccessLogs',
    loadComponent: () => import('./logs/user-access-logs.component').then((file) => file.UserAccessLogsComponent),
  },

  {
    path: 'FollowUpStatistics',
    loadComponent: () =>
      import('@app/follow-up/reports/followup-statistics.component').then((file) => file.FollowupStatisticsComponent),
  },

  {
    path: 'HomeChurchLogs',
    loadComponent: () => import('./logs/home-church-logs.component').then((file) => file.HomeChurchLogsComponent),
  },
];
