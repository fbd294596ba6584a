import { Routes } from '@angular/router';
import { ScriptsResolver } from '@app/core/scripts/scripts.resolver';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { GivingOnlineComponent } from './giving-online.component';

export const givingRoutes: Routes = [':serviceId', ''].map((path) => ({
  path,
  component: GivingOnlineComponent,
  canDeactivate: [CanDeactivateGuard],
  data: { lib: ['stripe'] },
  resolve: { scripts: ScriptsResolver },
}));
