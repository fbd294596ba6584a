import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageMemberComponent } from './manage-member.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageMemberComponent)])] })
export class ManageMemberModule {}
