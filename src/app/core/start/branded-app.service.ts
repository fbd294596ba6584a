import { DOCUMENT, inject, Injectable } from '@angular/core';
import type { AppInfo } from '@capacitor/app';
import type { DeviceInfo } from '@capacitor/device';
import { forkJoin, from, map, Observable, switchMap, tap } from 'rxjs';
import { VerezezoPackageName } from '../constants/product';
import { Storages } from '../constants/storage-keys';
import { Connection } from '../data/connection';
import { App, Device } from '../native/device-groups';
import { environment } from '../settings/environment';
import { LocalStoreManager } from '../storage/local-store-manager';
import { TenantService } from '../tenant/tenant.service';
import { AppSettingsService } from './app-settings.service';

const { PnClientIdKey } = Storages;

/** What the phone app learned about itself at the start: its device, its package, and the church it belongs to. */
@Injectable({ providedIn: 'root' })
export class BrandedAppService {
  private readonly appSettings = inject(AppSettingsService);
  private readonly connection = inject(Connection);
  private readonly store = inject(LocalStoreManager);
  private readonly tenant = inject(TenantService);
  private readonly document = inject(DOCUMENT);

  packageName = '';
  tenantName = '';
  canEnforceAndroidUser = false;
  canEnforceIOSUser = false;
  deviceInfo?: DeviceInfo;
  appInfo?: AppInfo;

  get isBrandedApp(): boolean {
    const { android, ios } = VerezezoPackageName;
    return this.packageName !== android && this.packageName !== ios;
  }

  /** The app of one church; null for the service's own app and in the browser. */
  get get(): { packageName: string[]; clientId: string } | null {
    return this.packageName && this.isBrandedApp ? { packageName: [this.packageName], clientId: this.tenantName } : null;
  }

  get color(): string {
    return getComputedStyle(this.document.body).getPropertyValue('--primary-hex').trim();
  }

  /** Emits once when the phone app knows itself and its church. */
  mobileSync(): Observable<void> {
    return forkJoin([from(Device.getInfo()), from(App.getInfo())]).pipe(
      tap(([deviceInfo, appInfo]) => {
        this.deviceInfo = deviceInfo;
        this.appInfo = appInfo;
        this.packageName = appInfo.id;
      }),
      switchMap(() => this.getConfiguration().pipe(this.connection.untilReached())),
      switchMap(() => this.syncClientId()),
      map(() => this.applyLoading()),
    );
  }

  getConfiguration(): Observable<void> {
    return this.appSettings.getConfiguration(this.packageName).pipe(
      map((configuration) => {
        if (!configuration) return;
        this.packageName ||= configuration.PackageName ?? '';
        if (this.isBrandedApp) this.tenantName = configuration.TenantName ?? '';
        this.canEnforceAndroidUser = !!configuration.CanEnforceAndroidUser;
        this.canEnforceIOSUser = !!configuration.CanEnforceIOSUser;
      }),
    );
  }

  /** A branded app always belongs to its own church, the service's own app to the one found last. */
  async syncClientId(): Promise<string | null> {
    const clientId = this.get ? this.get.clientId : await this.store.getDataAsync<string>(PnClientIdKey);
    if (clientId) {
      this.store.setPermanentData(PnClientIdKey, clientId);
      await this.store.setPermanentDataAsync(PnClientIdKey, clientId);
    } else {
      this.store.deleteData(PnClientIdKey);
      await this.store.deleteDataAsync(PnClientIdKey);
    }
    return clientId;
  }

  /** The service's own logo belongs on its own pages; a church's page shows a neutral sign of life. */
  applyLoading(): void {
    const isForeignPage = !environment.isNative && !this.tenant.isVerezezoWeb;
    const sign = this.get || isForeignPage || this.isEmbedded() ? 'spinners' : 'img';
    this.document.querySelector(`.loading-page .${sign}`)?.removeAttribute('hidden');
  }

  private isEmbedded(): boolean {
    const query = new URLSearchParams(this.document.location.search);
    return query.get('isEmbed') === 'true' || query.get('embed') === '1';
  }
}
