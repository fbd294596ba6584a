import '@app/shared/dialogs/overlay-settings';
import '@app/shared/forms/field-settings';
import { Routes } from '@angular/router';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { GivingOnlineComponent } from './giving-online.component';

export const givingRoutes: Routes = [':serviceId', ''].map((path) => ({
  path,
  component: GivingOnlineComponent,
  canDeactivate: [CanDeactivateGuard],
}));
