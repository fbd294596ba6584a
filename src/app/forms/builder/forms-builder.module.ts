import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { BuildFormComponent } from './build-form.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(BuildFormComponent)])] })
export class FormsBuilderModule {}
