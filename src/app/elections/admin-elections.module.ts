import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ElectionsDetailsComponent } from './details/elections-details.component';
import { ElectionsComponent } from './list/elections.component';

@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: ElectionsComponent },
      { path: ':id', component: ElectionsDetailsComponent, data: { isNewPerRecord: true } },
    ]),
  ],
})
export class AdminElectionsModule {}
