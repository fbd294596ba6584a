import { LoadChildrenCallback, Route, Routes } from '@angular/router';
import { AuthGuard } from '../guards/auth.guard';
import { SingleTimeTokenGuard } from '../guards/single-time-token.guard';
import { askingRoute } from '../layers/provide-layers';
import { ScriptsResolver } from '../scripts/scripts.resolver';
import { developmentRoutes } from './development.routes';

/** Opens over the current page; its files are loaded when it is first asked for. */
const dialog = (path: string, loadChildren: LoadChildrenCallback): Route => ({
  path,
  loadChildren,
  data: { noPreload: true },
});

/** `:url` is the rest of the address that the dialog shows, `:id` a record's id. */
export const modalRoutes: Routes = [
  dialog('MemberDashboard/:url', () =>
    import('@app/member-dashboard/member-dashboard.module').then((file) => file.MemberDashboardModule),
  ),
  dialog('ManageMember/:url', () =>
    import('@app/people/manage-member/manage-member.module').then((file) => file.ManageMemberModule),
  ),
  dialog('manageContact/:url', () =>
    import('@app/people/contacts/manage-contact.module').then((file) => file.ManageContactModule),
  ),
  dialog('Services', () => import('@app/admin/ministries/ministries.routes').then((file) => file.servicesRoutes)),
  ...['ManageService/:id', 'ManageService'].map((path) =>
    dialog(path, () => import('@app/admin/ministries/ministries.routes').then((file) => file.manageServiceRoutes)),
  ),
  dialog('ManageChurch/:id', () => import('@app/admin/churches/churches.routes').then((file) => file.manageChurchRoutes)),
  dialog('UserRoles/:url', () =>
    import('@app/account/roles/manage-user-roles.module').then((file) => file.ManageUserRolesModule),
  ),
  dialog('ManageSchedule/:url', () =>
    import('@app/events/editor/manage-schedule.module').then((file) => file.ManageScheduleModule),
  ),
  dialog('ManageWaiting/:url', () =>
    import('@app/confessions/waiting/manage-waiting.module').then((file) => file.ManageWaitingModule),
  ),
  dialog('ManageGroup/:url', () => import('@app/people/groups/manage-group.module').then((file) => file.ManageGroupModule)),
  dialog('Register', () => import('@app/admin/ministries/register-modal.component').then((file) => file.registerModalRoutes)),
  dialog('TransferMembers/:url', () =>
    import('@app/people/groups/transfer-members.module').then((file) => file.TransferMembersModule),
  ),
  dialog('ManageUser/:url', () => import('@app/account/users/manage-users.module').then((file) => file.ManageUsersModule)),
  dialog('ManageRoles/:id', () => import('@app/account/users/manage-roles.module').then((file) => file.ManageRolesModule)),
  dialog('ReplyDetails/:id', () =>
    import('@app/communication/replies/reply-details.module').then((file) => file.ReplyDetailsModule),
  ),
  dialog('FormsBuilder/:url', () => import('@app/forms/builder/forms-builder.module').then((file) => file.FormsBuilderModule)),
  dialog('SubmissionsList/:id', () =>
    import('@app/forms/submission/manage-submissions.module').then((file) => file.ManageSubmissionsModule),
  ),
  dialog('EventParticipants/:id', () =>
    import('@app/events/participants/event-participants.module').then((file) => file.EventParticipantsModule),
  ),
  dialog('eventVolunteers/:id', () =>
    import('@app/volunteers/event/event-volunteers.module').then((file) => file.EventVolunteersModule),
  ),
  dialog('ManageFund/:id', () =>
    import('@app/giving/contributions/books/manage-fund.module').then((file) => file.ManageFundModule),
  ),
  dialog('ManageContribution', () =>
    import('@app/giving/contributions/entry/manage-contribution.module').then((file) => file.ManageContributionModule),
  ),
  dialog('ManageBatch/:id', () =>
    import('@app/giving/contributions/books/manage-batch.module').then((file) => file.ManageBatchModule),
  ),
  dialog('ManageConfession/:url', () =>
    import('@app/confessions/editor/new-confession.module').then((file) => file.NewConfessionModule),
  ),
  dialog('auditDetails/:url', () => import('@app/people/revisions/audit-details.module').then((file) => file.AuditDetailsModule)),
  dialog('auditEntities/:url', () =>
    import('@app/people/revisions/audit-entities.module').then((file) => file.AuditEntitiesModule),
  ),
  dialog('forms/:url', () => import('@app/attendance/check-in-form/check-in-form.module').then((file) => file.CheckInFormModule)),
  dialog('manage-election/:id', () =>
    import('@app/elections/editor/manage-election.module').then((file) => file.ManageElectionModule),
  ),
];

/** The frame and the routes of the signed-in area. */
export const signedInArea = () => import('@app/shell/secure.module').then((file) => file.SecureModule);

const widgets = { datepicker: 'widgetsDatepicker', upload: 'widgetsUpload', all: 'widgetsAll' };

/** The order counts: an address belongs to the first entry that knows it, and what none knows to the signed-in area. */
export const rootRoutes: Routes = [
  { path: '', outlet: 'modal', children: modalRoutes },
  { path: '', outlet: 'extraModal', children: modalRoutes },
  askingRoute,
  ...developmentRoutes,
  { path: '', pathMatch: 'full', redirectTo: 'guest' },
  { path: '', loadChildren: () => import('@app/public/public.module').then((file) => file.PublicModule) },
  {
    path: 'Calendar/:id',
    loadComponent: () => import('@app/events/calendar/public-calendar.component').then((file) => file.PublicCalendarComponent),
    canActivate: [AuthGuard],
    data: { accessibleForAll: true, lib: [widgets.datepicker, widgets.all] },
    resolve: { scripts: ScriptsResolver },
  },
  {
    path: 'forms/:id',
    loadChildren: () => import('@app/forms/fill/render-form.routes').then((file) => file.renderFormRoutes),
    canActivate: [AuthGuard],
    data: { accessibleForAll: true, lib: [widgets.datepicker, widgets.upload] },
    resolve: { scripts: ScriptsResolver },
  },
  { path: 'Forms/:id', redirectTo: 'forms/:id' },
  // As people type what stands on a poster or in the bulletin.
  { path: 'giving', redirectTo: 'Giving' },
  { path: 'register', redirectTo: 'Register' },
  { path: 'account/register', redirectTo: 'Account/Register' },
  { path: 'login', redirectTo: 'Account/Login' },
  { path: 'account/login', redirectTo: 'Account/Login' },
  { path: ':lang/register', redirectTo: ':lang/Register' },
  { path: 'Events', redirectTo: 'events' },
  {
    path: 'Giving',
    canActivate: [SingleTimeTokenGuard],
    children: [
      {
        path: '',
        loadChildren: () => import('@app/giving/online/page/giving.routes').then((file) => file.givingRoutes),
        canActivate: [AuthGuard],
        data: { accessibleForAll: true },
      },
    ],
  },
  {
    path: 'volunteers',
    loadChildren: () =>
      import('@app/volunteers/member/list-email-volunteers.module').then((file) => file.ListEmailVolunteersModule),
    canActivate: [AuthGuard],
    data: { accessibleForAll: true },
  },
  {
    path: '',
    canActivate: [AuthGuard],
    data: { requireLogin: false },
    children: [
      {
        path: 'Account/InvalidTenant',
        loadComponent: () => import('../tenant/invalid-tenant.component').then((file) => file.InvalidTenantComponent),
      },
    ],
  },
  {
    path: '',
    canActivate: [SingleTimeTokenGuard],
    children: [
      {
        path: '',
        loadChildren: signedInArea,
        canActivate: [AuthGuard],
        canActivateChild: [AuthGuard],
        data: { requireLogin: true, lib: [widgets.datepicker, widgets.upload, widgets.all] },
        resolve: { scripts: ScriptsResolver },
      },
    ],
  },
];
