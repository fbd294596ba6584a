import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageGroupComponent } from './manage-group.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageGroupComponent)])] })
export class ManageGroupModule {}
