import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { MemberDashboardComponent } from './member-dashboard.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(MemberDashboardComponent, { closeOnClickOutSide: true })])] })
export class MemberDashboardModule {}
