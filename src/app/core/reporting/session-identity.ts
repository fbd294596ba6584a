import { inject, Injectable } from '@angular/core';
import { Storages } from '../constants/storage-keys';
import { appVersions, environment } from '../settings/environment';
import { BrandedAppService } from '../start/branded-app.service';
import { Globals } from '../state/globals';
import { LocalStoreManager } from '../storage/local-store-manager';
import { SessionRecorderService } from './session-recorder.service';

/** Tells the session recorder who is signed in. */
@Injectable({ providedIn: 'root' })
export class SessionIdentity {
  private readonly globals = inject(Globals);
  private readonly recorder = inject(SessionRecorderService);
  private readonly brandedApp = inject(BrandedAppService);
  private readonly store = inject(LocalStoreManager);

  tell(extraProps: object = {}): void {
    const user = this.globals.currentUserSettingsVm;
    if (!user) return;
    this.recorder.identifyUser({
      name: user.CurrentMemberFullName,
      email: user.UserEmail,
      churchServiceId: user.CurrentChurchServiceId,
      userId: user.CurrentLoggedInUserId,
      churchName: user.CurrentChurchServiceName,
      appVersion: appVersions.app,
      ...(environment.isNative && {
        nativeVersion: this.brandedApp.appInfo?.version,
        tenantName: this.store.getData(Storages.PnClientIdKey),
      }),
      ...extraProps,
    });
  }
}
