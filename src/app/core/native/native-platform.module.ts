import { OverlayContainer } from '@angular/cdk/overlay';
import { DOCUMENT, inject, NgModule, provideAppInitializer } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { Store } from '@ngrx/store';
import { debounceTime, filter } from 'rxjs';
import { Connection } from '../data/connection';
import { ErrorReporter } from '../reporting/error-reporter';
import { appVersions } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { selectKeyboard } from '../start/store/events';
import { Globals } from '../state/globals';
import { App, BackForwardSwipe, Device, Network, StatusBar } from './device-groups';
import { DownloadService } from './download.service';
import { MobileService } from './mobile.service';
import { NativeApi } from './native-api';
import { NativeBackButtonService } from './native-back-button.service';
import { PhoneDownloadService } from './phone-download.service';

/** How long the page takes to grow back when the keyboard has gone. */
const KEYBOARD_TIME = 200;

/** What the phone app sets up once and keeps up for the whole run. */
@NgModule({
  providers: [
    NativeApi,
    MobileService,
    { provide: DownloadService, useClass: PhoneDownloadService },
    provideAppInitializer(() => void inject(NativeBackButtonService).init()),
  ],
})
export class NativePlatformModule {
  private readonly document = inject(DOCUMENT);
  private readonly window = inject(WINDOW);
  private readonly dialogs = inject(MatDialog);
  private readonly overlays = inject(OverlayContainer);
  private readonly connection = inject(Connection);
  private readonly globals = inject(Globals);
  private readonly reporter = inject(ErrorReporter);
  private readonly store = inject(Store);

  constructor() {
    // Its parts exist from the start: one of them keeps a phone upright.
    inject(NativeApi);
    void this.init();
  }

  async init(): Promise<void> {
    this.solveDisplayModalSafari();
    this.measureAfterKeyboard();
    await this.addPlatformName();
    await StatusBar.setStyle();
  }

  /** Styles and failure reports know the platform. */
  async addPlatformName(): Promise<void> {
    const [{ platform }, { id, version }] = await Promise.all([Device.getInfo(), App.getInfo()]);
    this.document.body.setAttribute(`${platform}-platform`, '');
    this.reporter.setTags({
      'app.version': platform === 'web' ? JSON.stringify(appVersions) : appVersions[platform],
      'native.version': version,
      'native.package': id,
    });
    if (platform === 'web') return;
    this.document.body.setAttribute('mobile-app', '');
    this.initNetworkEventsForMobile();
    if (platform === 'ios' && BackForwardSwipe.isPluginAvailable()) await BackForwardSwipe.enable();
  }

  initNetworkEventsForMobile(): void {
    void Network.networkStatusChange(
      ({ connected }) => void (connected ? this.connection.hidePanel() : this.connection.showPanel()),
    );
    this.window.addEventListener('offline', () => this.connection.showPanel());
    this.window.addEventListener('online', () => this.globals.reloadApp());
  }

  /** The web view of an iPhone shows a new dialog in its place only when the container is laid out anew. */
  private solveDisplayModalSafari(): void {
    this.dialogs.afterOpened.subscribe(() => {
      const { style } = this.overlays.getContainerElement();
      style.display = 'block';
      style.display = '';
    });
  }

  private measureAfterKeyboard(): void {
    this.store
      .select(selectKeyboard)
      .pipe(
        debounceTime(KEYBOARD_TIME),
        filter(({ didHide }) => didHide),
      )
      .subscribe(() => this.window.dispatchEvent(new Event('resize')));
  }
}
