import { Routes } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { ChurchSettingsComponent } from './church-settings.component';
import { ChurchesComponent } from './churches.component';
import { churchesProviders } from './churches.store';
import { ManageChurchComponent } from './manage-church.component';

const providers = churchesProviders;

export const churchesRoutes: Routes = [{ path: '', component: ChurchesComponent, providers }];
export const churchSettingsRoutes: Routes = [
  { path: '', component: ChurchSettingsComponent, canDeactivate: [CanDeactivateGuard], providers },
];
export const manageChurchRoutes: Routes = [{ ...modalRoute(ManageChurchComponent, { size: 'md' }), providers }];
