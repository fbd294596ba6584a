import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { TransferMembersComponent } from './transfer-members.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(TransferMembersComponent, { size: 'md' })])] })
export class TransferMembersModule {}
