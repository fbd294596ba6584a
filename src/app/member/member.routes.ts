import { Routes } from '@angular/router';
import { Actions } from '@app/core/constants/actions';
import { MemberRoleFieldsGuard } from '@app/core/guards/member-role-fields.guard';
import { ScriptsResolver } from '@app/core/scripts/scripts.resolver';
import { notBuiltYet } from '@app/core/start/not-built-yet';

/** The form or page leaves out the look that it has on the public site. */
const insideApp = { data: { insideApp: true } };
const takesCards = { data: { lib: ['stripe'] }, resolve: { scripts: ScriptsResolver } };

/** There is no start page: the menu names it. A path that isn't here goes on to the shell's page that says so. */
export const memberRoutes: Routes = [
  { path: 'profile', canActivate: [MemberRoleFieldsGuard], loadChildren: notBuiltYet('') },

  { path: 'home', loadChildren: () => import('./home/home.routes').then((file) => file.homeRoutes) },

  {
    path: 'events',
    loadComponent: () =>
      import('@app/events/booking/upcoming/member-events.component').then((file) => file.MemberEventsComponent),
  },

  {
    path: 'calendar',
    loadComponent: () => import('@app/events/calendar/public-calendar.component').then((file) => file.PublicCalendarComponent),
  },

  { path: 'givings', loadChildren: notBuiltYet('') },

  {
    path: 'forms/:id',
    ...insideApp,
    loadChildren: () => import('@app/forms/fill/render-form.routes').then((file) => file.renderFormRoutes),
  },

  { path: 'pages', ...insideApp, loadChildren: () => import('@app/pages/content/page.routes').then((file) => file.pageRoutes) },

  { path: 'payments', pathMatch: 'full', ...takesCards, loadChildren: notBuiltYet('') },
  { path: 'payments/:paymentId', ...takesCards, loadChildren: notBuiltYet('') },

  {
    path: 'event/:scheduleId',
    ...takesCards,
    loadComponent: () =>
      import('@app/events/booking/event-instance-details.component').then((file) => file.EventInstanceDetailsComponent),
  },

  { path: 'bookings', loadChildren: notBuiltYet('') },

  { path: 'member-directory', loadChildren: notBuiltYet() },

  {
    path: 'member-volunteers',
    loadChildren: () => import('@app/volunteers/member/member-volunteers.module').then((file) => file.MemberVolunteersModule),
  },

  {
    path: Actions.Elections.memberElectionsBase,
    loadChildren: () => import('@app/elections/member/member-elections.module').then((file) => file.MemberElectionsModule),
  },

  { path: 'groups', loadChildren: notBuiltYet() },

  { path: 'notification-settings', loadChildren: notBuiltYet() },
];
