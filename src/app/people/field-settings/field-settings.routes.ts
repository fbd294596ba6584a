import { Routes } from '@angular/router';
import { PermissionGuard } from '@app/core/guards/permission.guard';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { ManageMemberFieldsComponent } from './manage-member-fields.component';

export const fieldSettingsRoutes: Routes = [
  {
    path: '',
    component: ManageMemberFieldsComponent,
    data: { needAdmin: true },
    canActivate: [PermissionGuard],
    canDeactivate: [CanDeactivateGuard],
  },
];
