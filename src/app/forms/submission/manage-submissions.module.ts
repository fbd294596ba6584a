/*
 * Gives the submission dialog a route of its own, so that it can be loaded and opened by address.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageSubmissionComponent } from './manage-submission.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageSubmissionComponent, { size: 'md' })])] })
export class ManageSubmissionsModule {}
