import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { ListEmailVolunteersComponent } from './list-email-volunteers.component';

const routes: Routes = [
  // A mail's link that was cut off.
  { path: '', pathMatch: 'full', redirectTo: '/guest' },
  ...[':emailId/:memberId', ':volunteerId'].map((path) => ({
    path,
    component: ListEmailVolunteersComponent,
    data: { isNewPerRecord: true },
  })),
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ListEmailVolunteersModule {}
