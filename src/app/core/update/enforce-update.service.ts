import { inject, Injectable } from '@angular/core';
import { catchError, map, Observable, of } from 'rxjs';
import { Stores } from '../constants/product';
import { Storages } from '../constants/storage-keys';
import { AlertControllerService } from '../native/alert-controller.service';
import { isStorePage } from '../native/app-store-link';
import { Http } from '../native/device-groups';
import { LocationUtility } from '../navigation/location.utility';
import { settings } from '../settings/settings';
import { BrandedAppService } from '../start/branded-app.service';
import { Globals } from '../state/globals';
import { LocalStorageWrapper } from '../storage/storage-wrapper';
import { TranslateService } from '../translate/translate.service';
import { compareVersions } from '../utilities/versions';

/** From the version after this one the phone app can ask the store itself. */
const LAST_WITHOUT_HTTP = '5.3.0';
const ONE_DAY = 24 * 60 * 60 * 1000;
const { enforceDownloadAppReminder } = Storages;

/** Asks for an update from the app store when the phone app is out of date: once a day at most. */
@Injectable({ providedIn: 'root' })
export class EnforceUpdateService {
  private readonly location = inject(LocationUtility);
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly alerts = inject(AlertControllerService);
  private readonly app = inject(BrandedAppService);
  private readonly translate = inject(TranslateService);
  private readonly globals = inject(Globals);

  currentAppVersionInStore = '';

  checkApp(): void {
    if (!this.isReminderDateOutDated()) return;
    if (!compareVersions(LAST_WITHOUT_HTTP, this.installedVersion)) return this.showUpdateModal();
    this.getCurrentAppVersion().subscribe(({ currentVersion }) => {
      this.currentAppVersionInStore = currentVersion;
      if (this.isUpdateNeeded(currentVersion)) this.showUpdateModal();
    });
  }

  getCurrentAppVersion(): Observable<{ currentVersion: string }> {
    const { playStore, appStore } = Stores;
    const lookup = this.isIos ? { store: appStore, read: versionOfAppStore } : { store: playStore, read: versionOfPlayStore };
    return Http.get({ url: lookup.store + encodeURIComponent(this.app.packageName) }).pipe(
      map(({ data }) => ({ currentVersion: lookup.read(data) })),
      catchError(() => of({ currentVersion: '' })),
    );
  }

  showUpdateModal(): void {
    void this.alerts.create({
      header: this.translate.instant('common.newVersionAvailable'),
      message: this.translate.instant('common.versionUpdateMessage'),
      cancelBtnText: this.translate.instant('common.notNow'),
      cancelHandler: () => this.setEnforceAppReminder(),
      confirmBtnText: this.translate.instant('common.update'),
      confirmHandler: () => this.updateNativeApp(),
    });
  }

  /** Opens the app's page in its store; answers whether there is one. */
  updateNativeApp(): boolean {
    const { appStoreLinks } = this.globals;
    // The page of the service's own app would not update a church's app.
    const own = this.app.get ? undefined : settings.storeLinks;
    const links = this.isIos ? [appStoreLinks?.IosStoreLink, own?.ios] : [appStoreLinks?.AndroidStoreLink, own?.android];
    const page = links.find(isStorePage);
    if (page) this.location.href = page;
    return !!page;
  }

  setEnforceAppReminder(): void {
    this.localStorage.set(enforceDownloadAppReminder, new Date(Date.now() + ONE_DAY));
  }

  isReminderDateOutDated(): boolean {
    const quietUntil = this.localStorage.get(enforceDownloadAppReminder);
    return !quietUntil || new Date() > new Date(quietUntil);
  }

  private isUpdateNeeded(storeVersion: string): boolean {
    const mayEnforce = this.isIos ? this.app.canEnforceIOSUser : this.app.canEnforceAndroidUser;
    return mayEnforce && !!storeVersion && compareVersions(this.installedVersion, storeVersion);
  }

  private get isIos(): boolean {
    return this.app.deviceInfo?.platform === 'ios';
  }

  private get installedVersion(): string {
    return this.app.appInfo?.version ?? '';
  }
}

/** The store's page names the version between quotation marks. */
function versionOfPlayStore(page: string): string {
  return /"(\d+\.\d+\.[\d.]+)"/.exec(page)?.[1] ?? '';
}

function versionOfAppStore(answer: string | { results?: { version: string }[] }): string {
  const { results } = typeof answer === 'string' ? JSON.parse(answer) : answer;
  return results?.[0]?.version ?? '';
}
