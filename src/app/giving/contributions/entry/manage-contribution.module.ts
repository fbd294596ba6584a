import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageContributionComponent } from './manage-contribution.component';

const route = modalRoute(ManageContributionComponent, {}, ':mode/:id');

@NgModule({ imports: [RouterModule.forChild([route])] })
export class ManageContributionModule {}
