/*
 * Makes the dialog for a user's roles reachable as a lazy-loadable child route of medium size.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageRolesComponent } from './manage-roles.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageRolesComponent, { size: 'md' })])] })
export class ManageRolesModule {}
