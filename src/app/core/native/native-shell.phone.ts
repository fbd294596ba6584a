import { importProvidersFrom, Injector, NgZone } from '@angular/core';
import { EnforceUpdateService } from '../update/enforce-update.service';
import { liveUpdate } from './live-update';
import { MobileService } from './mobile.service';
import { NativePlatformModule } from './native-platform.module';

export const nativeShell = {
  providers: [importProvidersFrom(NativePlatformModule)],

  /** The newest files come first: with any the app starts again and this run never shows a page. */
  async start(injector: Injector, showFirstScreen: () => void): Promise<void> {
    const mobile = injector.get(MobileService);
    // A slow download would outlast the plug-in's patience with files that haven't reported yet.
    await liveUpdate.confirm().catch(() => undefined);
    await mobile.isAppUpToDate();
    injector.get(NgZone).run(() => {
      showFirstScreen();
      injector.get(EnforceUpdateService).checkApp();
      mobile.updateAppIfAppStateChanged();
      mobile.addAppUrlOpenListener();
    });
  },
};
