import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { Actions } from '@app/core/constants/actions';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageUserRolesComponent } from './manage-user-roles.component';

/** Only where nothing can be lost does a click beside the dialog close it. */
const closeOnClickOutSide = (url: string) => url.includes(Actions.Account.UsersRoles.roleDetailsUrl);

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageUserRolesComponent, { size: 'md', closeOnClickOutSide })])] })
export class ManageUserRolesModule {}
