import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ScheduleMainComponent } from './schedule-main.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ScheduleMainComponent)])] })
export class ManageScheduleModule {}
