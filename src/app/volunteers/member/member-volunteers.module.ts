import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { MemberVolunteersComponent } from './member-volunteers.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: MemberVolunteersComponent }])] })
export class MemberVolunteersModule {}
