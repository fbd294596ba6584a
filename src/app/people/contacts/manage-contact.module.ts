/*
 * Declares the child route that modalRoute builds for ManageContactComponent, so that the dialog
 * can be loaded with this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageContactComponent } from './manage-contact.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageContactComponent)])] })
export class ManageContactModule {}
