import { ChangeDetectionStrategy, Component, inject, isDevMode, OnInit } from '@angular/core';
import { NavigationStart, Router, RouterOutlet } from '@angular/router';
import { OverlayContainer } from 'ngx-toastr';
import { ApiService } from '../api/api.service';
import type { BaseUtility } from '../base/base-utility';
import { deviceForm } from '../base/device-form';
import { keepFocus } from '../heard/kept-focus';
import { startSpeaking } from '../heard/spoken';
import { MonitoringAgentService } from '../reporting/monitoring-agent.service';
import { SessionRecorderService } from '../reporting/session-recorder.service';
import { WINDOW } from '../settings/window';
import { offerShowLanguage } from '../translate/show-language';
import { VersionCheckService } from '../update/version-check.service';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { WidgetControlsUtility } from '../utilities/widget-controls.utility';
import { loadPageFiles } from './page-files';

/** What plain scripts of a page find on its window. */
interface PageGlobals {
  exportFile?: ApiService['exportFile'];
  BaseUtility?: Pick<BaseUtility, 'isMobile'> & { widgetControls: WidgetControlsUtility };
}

/** The page itself, and over it the dialogs: a second one can open over the first. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  template: `<div class="app-page"><router-outlet /><router-outlet name="modal" /><router-outlet name="extraModal" /></div>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AppComponent implements OnInit {
  private readonly window = inject<Window & PageGlobals>(WINDOW);
  private readonly notifications = inject(NotificationsUtility);
  private readonly sessionRecorder = inject(SessionRecorderService);
  private readonly versionCheck = inject(VersionCheckService);

  constructor() {
    inject(Router).events.subscribe((event) => event instanceof NavigationStart && loadPageFiles(event.url));
    const api = inject(ApiService);
    // Parts of pages that are plain HTML start their downloads through it.
    this.window.exportFile = (methodPath, body = null) => api.exportFile(methodPath, body);
    this.window.BaseUtility = { isMobile: deviceForm.isMobile, widgetControls: inject(WidgetControlsUtility) };
    inject(MonitoringAgentService).addMonitoringAgentIfAllowed();
    startSpeaking();
    // A toast is heard only in a region that was there before it.
    inject(OverlayContainer).getContainerElement();
    keepFocus();
    if (isDevMode()) offerShowLanguage();
  }

  ngOnInit(): void {
    this.notifications.configureToaster();
    this.versionCheck.initVersionCheck();
    this.sessionRecorder.init();
  }
}
