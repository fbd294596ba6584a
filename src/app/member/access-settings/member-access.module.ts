import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { PermissionGuard } from '@app/core/guards/permission.guard';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { MemberAccessComponent } from './member-access.component';

/** The administration of the member area. */
@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        component: MemberAccessComponent,
        data: { needAdmin: true },
        canActivate: [PermissionGuard],
        canDeactivate: [CanDeactivateGuard],
      },
      {
        path: 'builder',
        data: { needAdmin: true },
        canActivate: [PermissionGuard],
        loadChildren: () => import('../home-builder/home-builder.routes').then((file) => file.homeBuilderRoutes),
      },
    ]),
  ],
})
export class MemberAccessModule {}
