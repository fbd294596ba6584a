import { Routes } from '@angular/router';
import { Security } from '@app/core/constants/security';
import { PermissionGuard } from '@app/core/guards/permission.guard';
import { MemberDetailsComponent } from './member-details.component';
import { MemberRequestsComponent } from './member-requests.component';

export const memberRequestsRoutes: Routes = [
  {
    path: '',
    component: MemberRequestsComponent,
    data: { constructSlug: Security.Constructs.MemberAccess, permissionSlug: Security.Permissions.Read },
    canActivate: [PermissionGuard],
    children: [{ path: ':memberId', component: MemberDetailsComponent }],
  },
];
