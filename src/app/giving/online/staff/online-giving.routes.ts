/*
 * Maps the empty path to the list of online givings and `Settings` to their settings, which the
 * router leaves only if `CanDeactivateGuard` agrees.
 */
import { Routes } from '@angular/router';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { ListOnlineGivingsComponent } from './list-online-givings.component';
import { OnlineGivingSettingsComponent } from './online-giving-settings.component';

export const onlineGivingRoutes: Routes = [
  { path: '', component: ListOnlineGivingsComponent },
  { path: 'Settings', component: OnlineGivingSettingsComponent, canDeactivate: [CanDeactivateGuard] },
];
