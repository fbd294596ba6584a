import { inject, Injectable } from '@angular/core';
import { catchError, EMPTY } from 'rxjs';
import { ScriptService } from '../scripts/script.service';
import { configApp } from '../settings/config-app';
import { environment } from '../settings/environment';

/** Loads the agent that watches the page's speed in production browsers. */
@Injectable({ providedIn: 'root' })
export class MonitoringAgentService {
  private readonly scripts = inject(ScriptService);

  get canAddMonitoringAgent(): boolean {
    return !environment.isNative && configApp().isProduction;
  }

  addMonitoringAgentIfAllowed(): void {
    if (!this.canAddMonitoringAgent) return;
    this.scripts
      .loadScript('monitoringAgent', true)
      .pipe(catchError(() => EMPTY))
      .subscribe();
  }
}
