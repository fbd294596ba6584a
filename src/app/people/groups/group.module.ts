import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { GroupComponent } from './group.component';

@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: GroupComponent },
      { path: 'Index', component: GroupComponent },
    ]),
  ],
})
export class GroupModule {}
