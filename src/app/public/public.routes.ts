import { Route, Routes } from '@angular/router';
import { AuthGuard } from '@app/core/guards/auth.guard';
import { AuthenticatedEventsGuard } from '@app/core/guards/authenticated-events.guard';
import { FamilyRegistrationGuard } from '@app/core/guards/family-registration.guard';
import { RegistrationGuard } from '@app/core/guards/registration.guard';
import { LanguageSwitcherResolver } from '@app/core/translate/language-switcher.resolver';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { PublicLayoutComponent } from './layout/public-layout.component';

const forAll = { canActivate: [AuthGuard], data: { accessibleForAll: true } };
const forOutcome = { ...forAll, resolve: { language: LanguageSwitcherResolver } };
const forVisitors = { canActivate: [AuthGuard], data: { anonymousOnly: true } };

/** Also exists inside the signed-in area and works here in its public form. */
const isPublic = { canActivate: [AuthGuard], data: { accessibleForAll: true, isPublic: true } };

const signUpPage = () => import('./register/register-form.component').then((file) => file.RegisterFormComponent);
const largePage = () => import('./layout/large-page.component').then((file) => file.LargePageComponent);
const guestPage = () => import('./guest/guest.module').then((file) => file.GuestModule);
const contentPages: Route = {
  path: 'pages',
  loadChildren: () => import('@app/pages/content/page.routes').then((file) => file.pageRoutes),
};
const errorPage: Route = {
  path: 'Error/Exception',
  loadComponent: () => import('@app/shared/exception/exception.component').then((file) => file.ExceptionComponent),
};

/** They answer under the site's address and under that of one of its churches. */
const AccountRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'Login' },
  { path: 'Login', loadComponent: () => import('./login/login.component').then((file) => file.LoginComponent) },
  { path: 'Register', loadComponent: signUpPage, canDeactivate: [CanDeactivateGuard] },
  { path: 'Register/:id', loadComponent: signUpPage, canDeactivate: [CanDeactivateGuard] },
  {
    path: 'ForgetPassword',
    loadComponent: () => import('./password/forget-password.component').then((file) => file.ForgetPasswordComponent),
  },
  {
    path: 'churchAccess',
    loadComponent: () => import('./church-access/church-access.component').then((file) => file.ChurchAccessComponent),
  },
];

/** Messages lead here, whoever is signed in. */
const outcomePages = ['Account', ':pnId/Account'].flatMap((path) => [
  {
    path: `${path}/EmailVerification`,
    ...forOutcome,
    loadComponent: () => import('./outcome/email-verification.component').then((file) => file.EmailVerificationComponent),
  },
  {
    path: `${path}/ResetPassword`,
    ...forOutcome,
    loadComponent: () => import('./password/reset-password.component').then((file) => file.ResetPasswordComponent),
  },
  {
    path: `${path}/ReportHack`,
    ...forOutcome,
    loadComponent: () => import('./outcome/report-hack.component').then((file) => file.ReportHackComponent),
  },
  {
    path: `${path}/ShowNotification`,
    ...forOutcome,
    loadComponent: () => import('./outcome/show-notification.component').then((file) => file.ShowNotificationComponent),
  },
]);

/** With and without the church that the person registers in. */
const registration = (page: Omit<Route, 'path'>): Routes =>
  ['', ':pnId'].map((path) => ({ path, data: { isNewPerRecord: true }, ...page }));

const familyRegistration = registration({
  loadComponent: () => import('./member-register/register-family.component').then((file) => file.RegisterFamilyComponent),
  canActivate: [RegistrationGuard],
  canDeactivate: [CanDeactivateGuard],
  resolve: { language: LanguageSwitcherResolver },
});

/** An address that none of these knows belongs to a later entry of the root table. */
export const PublicRoutes: Routes = [
  {
    path: '',
    component: PublicLayoutComponent,
    children: [
      ...outcomePages,
      {
        path: 'Register',
        ...forAll,
        children: registration({
          loadComponent: () => import('./member-register/register-member.component').then((file) => file.RegisterMemberComponent),
          canActivate: [FamilyRegistrationGuard],
          canDeactivate: [CanDeactivateGuard],
        }),
      },
      {
        path: 'events',
        ...forAll,
        loadComponent: largePage,
        children: [{ path: '', loadComponent: () => import('./events/events.component').then((file) => file.EventsComponent) }],
      },
      {
        path: 'events',
        ...isPublic,
        loadComponent: largePage,
        children: [
          {
            path: ':scheduleId',
            loadComponent: () =>
              import('@app/events/booking/event-instance-details.component').then((file) => file.EventInstanceDetailsComponent),
            canActivate: [AuthenticatedEventsGuard],
            canDeactivate: [CanDeactivateGuard],
          },
        ],
      },
      { path: 'guest', ...forVisitors, loadChildren: guestPage },
      { path: ':pnId/guest', ...forVisitors, loadChildren: guestPage },
      {
        path: '',
        ...forVisitors,
        resolve: { language: LanguageSwitcherResolver },
        children: [{ path: 'Account', children: AccountRoutes }, errorPage],
      },
      {
        path: ':pnId/Account',
        ...forVisitors,
        resolve: { language: LanguageSwitcherResolver },
        children: [...AccountRoutes, errorPage],
      },
      {
        path: 'public',
        ...isPublic,
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'articles' },
          {
            path: 'articles',
            loadComponent: () => import('@app/articles/list/blog-list.component').then((file) => file.BlogListComponent),
          },
          {
            path: 'articles/:id',
            loadComponent: () => import('./article/public-post.component').then((file) => file.PublicPostComponent),
          },
          contentPages,
        ],
      },
      {
        path: ':pnId/public',
        ...isPublic,
        children: [contentPages],
      },
      { path: ':lang/Register', ...forAll, children: familyRegistration },
      { path: ':lang/FamilyRegister', ...forAll, children: familyRegistration },
    ],
  },
];
