/*
 * Makes the guest page available as a guarded route at the module's empty path, together with the
 * store state and effect it needs.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { GuestComponent } from './guest.component';
import { provideGuestCards } from './guest.effects';
import { GuestGuard } from './guest.guard';

@NgModule({
  imports: [GuestComponent, RouterModule.forChild([{ path: '', component: GuestComponent, canActivate: [GuestGuard] }])],
  providers: [provideGuestCards()],
  exports: [GuestComponent],
})
export class GuestModule {}
