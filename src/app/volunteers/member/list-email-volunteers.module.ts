import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ListEmailVolunteersComponent } from './list-email-volunteers.component';

const routes = [':emailId/:memberId', ':volunteerId'].map((path) => ({ path, component: ListEmailVolunteersComponent }));

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ListEmailVolunteersModule {}
