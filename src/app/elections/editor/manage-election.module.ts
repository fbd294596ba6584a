/*
 * Routes to the election editor as a large modal that a click outside doesn't close, so typed
 * values aren't lost.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageElectionComponent } from './manage-election.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageElectionComponent, { size: 'lg', closeOnClickOutSide: false })])] })
export class ManageElectionModule {}
