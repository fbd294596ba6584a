import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageFundComponent } from './manage-fund.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(ManageFundComponent, { size: 'md' })])] })
export class ManageFundModule {}
