import { Injector, NgZone, inject, provideAppInitializer } from '@angular/core';
import { EnforceUpdateService } from '../update/enforce-update.service';
import { DownloadService } from './download.service';
import { liveUpdate } from './live-update';
import { MobileService } from './mobile.service';
import { NativeApi } from './native-api';
import { NativeBackButtonService } from './native-back-button.service';
import { NativePlatform } from './native-platform';
import { PhoneDownloadService } from './phone-download.service';

export const nativeShell = {
  providers: [
    NativeApi,
    MobileService,
    { provide: DownloadService, useClass: PhoneDownloadService },
    provideAppInitializer(() => {
      void inject(NativePlatform).init();
      void inject(NativeBackButtonService).init();
    }),
  ],

  /** The newest files come first: with any the app starts again and this run never shows a page. */
  async start(injector: Injector, showFirstScreen: () => void): Promise<void> {
    const mobile = injector.get(MobileService);
    await mobile.isAppUpToDate();
    injector.get(NgZone).run(() => {
      showFirstScreen();
      injector.get(EnforceUpdateService).checkApp();
      mobile.updateAppIfAppStateChanged();
      mobile.addAppUrlOpenListener();
    });
    await liveUpdate.confirm().catch(() => undefined);
  },
};
