/*
 * Routes the account pages by lazy import, so a page's code is fetched when its route is first
 * opened. The users and roles routes go through forStaff; the password route does not, and
 * CanDeactivateGuard is asked when it is left.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { forStaff } from '@app/core/start/for-staff';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';

@NgModule({
  imports: [
    RouterModule.forChild([
      forStaff({ path: 'Users', loadComponent: () => import('./users/users.component').then((file) => file.UsersComponent) }),
      forStaff({
        path: 'UsersRoles',
        loadComponent: () => import('./roles/users-roles.component').then((file) => file.UsersRolesComponent),
      }),
      {
        path: 'ChangePassword',
        loadComponent: () => import('./password/change-password.component').then((file) => file.ChangePasswordComponent),
        canDeactivate: [CanDeactivateGuard],
      },
    ]),
  ],
})
export class AccountModule {}
