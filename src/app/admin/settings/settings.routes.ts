import { Routes } from '@angular/router';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { SettingsComponent } from './settings.component';

export const settingsRoutes: Routes = ['', 'Index'].map((path) => ({
  path,
  component: SettingsComponent,
  canDeactivate: [CanDeactivateGuard],
}));
