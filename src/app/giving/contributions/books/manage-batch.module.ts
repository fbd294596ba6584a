import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageBatchComponent } from './manage-batch.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageBatchComponent, { size: 'md' })])] })
export class ManageBatchModule {}
