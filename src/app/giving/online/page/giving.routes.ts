import { Routes } from '@angular/router';
import { ScriptsResolver } from '@app/core/scripts/scripts.resolver';
import { GivingOnlineComponent } from './giving-online.component';

export const givingRoutes: Routes = [':serviceId', ''].map((path) => ({
  path,
  component: GivingOnlineComponent,
  data: { lib: ['stripe'] },
  resolve: { scripts: ScriptsResolver },
}));
