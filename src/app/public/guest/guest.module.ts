import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { GuestComponent } from './guest.component';
import { GuestGuard } from './guest.guard';

@NgModule({
  imports: [GuestComponent, RouterModule.forChild([{ path: '', component: GuestComponent, canActivate: [GuestGuard] }])],
  exports: [GuestComponent],
})
export class GuestModule {}
