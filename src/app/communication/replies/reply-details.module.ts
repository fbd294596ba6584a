import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ReplyDetailsComponent } from './reply-details.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ReplyDetailsComponent)])] })
export class ReplyDetailsModule {}
