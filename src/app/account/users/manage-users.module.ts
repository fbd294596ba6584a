import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageUserComponent } from './manage-user.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageUserComponent, { size: 'md' })])] })
export class ManageUsersModule {}
