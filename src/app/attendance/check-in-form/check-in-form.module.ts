import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { CheckInFormComponent } from './check-in-form.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(CheckInFormComponent, { size: 'md' })])] })
export class CheckInFormModule {}
