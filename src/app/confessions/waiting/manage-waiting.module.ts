import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageWaitingComponent } from './manage-waiting.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageWaitingComponent, { size: 'md' })])] })
export class ManageWaitingModule {}
