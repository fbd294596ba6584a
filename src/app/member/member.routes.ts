import { Routes } from '@angular/router';
import { Actions } from '@app/core/constants/actions';
import { MemberRoleFieldsGuard } from '@app/core/guards/member-role-fields.guard';
import { ScriptsResolver } from '@app/core/scripts/scripts.resolver';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';

/** The form or page leaves out the look that it has on the public site. */
const insideApp = { data: { insideApp: true } };
const takesCards = { data: { lib: ['stripe'] }, resolve: { scripts: ScriptsResolver } };
const paymentMethods = () => import('./money/payment-methods.component').then((file) => file.PaymentMethodsComponent);

/** There is no start page: the menu names it. A path that isn't here goes on to the shell's page that says so. */
export const memberRoutes: Routes = [
  {
    path: 'profile',
    canActivate: [MemberRoleFieldsGuard],
    loadComponent: () => import('./profile/my-profile.component').then((file) => file.MyProfileComponent),
  },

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

  { path: 'givings', loadComponent: () => import('./money/givings.component').then((file) => file.GivingsComponent) },

  {
    path: 'forms/:id',
    ...insideApp,
    loadChildren: () => import('@app/forms/fill/render-form.routes').then((file) => file.renderFormRoutes),
  },

  { path: 'pages', ...insideApp, loadChildren: () => import('@app/pages/content/page.routes').then((file) => file.pageRoutes) },

  { path: 'payments', ...takesCards, loadComponent: paymentMethods },
  {
    path: 'payments/:paymentId',
    ...takesCards,
    data: { ...takesCards.data, isNewPerRecord: true },
    loadComponent: paymentMethods,
  },

  {
    path: 'event/:scheduleId',
    canDeactivate: [CanDeactivateGuard],
    ...takesCards,
    loadComponent: () =>
      import('@app/events/booking/event-instance-details.component').then((file) => file.EventInstanceDetailsComponent),
  },

  { path: 'bookings', loadChildren: () => import('./bookings/bookings.routes').then((file) => file.bookingsRoutes) },

  { path: 'member-directory', loadChildren: () => import('./directory/directory.routes').then((file) => file.directoryRoutes) },

  {
    path: 'member-volunteers',
    loadChildren: () => import('@app/volunteers/member/member-volunteers.module').then((file) => file.MemberVolunteersModule),
  },

  {
    path: Actions.Elections.memberElectionsBase,
    loadChildren: () => import('@app/elections/member/member-elections.module').then((file) => file.MemberElectionsModule),
  },

  {
    path: 'groups',
    loadComponent: () => import('./groups/member-groups.component').then((file) => file.PnMemberGroupsComponent),
  },

  {
    path: 'notification-settings',
    loadComponent: () =>
      import('./notifications/notification-settings.component').then((file) => file.NotificationSettingsComponent),
  },
];
