import { DOCUMENT, inject, Injectable, Injector, NgZone } from '@angular/core';
import { Router } from '@angular/router';
import type { AppState } from '@capacitor/app';
import { Subject } from 'rxjs';
import { BaseObject } from '../base/base-object';
import { NoticePages } from '../constants/actions';
import { Storages } from '../constants/storage-keys';
import { leaveDialogs } from '../data/close-open-dialogs';
import { Layers } from '../layers/layers';
import { PnNavigation } from '../navigation/pn-navigation';
import { environment } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { LocalStoreManager } from '../storage/local-store-manager';
import { ChurchAccessService } from '../tenant/church-access.service';
import { AppRating } from './app-rating';
import { ChannelSwitch } from './channel-switch';
import { App, Browser } from './device-groups';
import { liveUpdate } from './live-update';
import { belongsInBrowser, getTenantDataFromUrl, isForm, TenantData } from './opened-address';
import { PushPart } from './push-part';

const { PnClientIdKey } = Storages;

/** The host label of the service itself, which names no church. */
const GENERIC_TENANT = 'app';

/** `isUpdated` is absent while another update is under way. */
export interface UpdateResult {
  isUpdated?: boolean;
}

/** What concerns the phone app as an installed package: its newest files, addresses that open it, ratings and push messages. */
@Injectable()
export class MobileService extends BaseObject {
  private readonly window = inject(WINDOW);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly navigation = inject(PnNavigation);
  private readonly layers = inject(Layers);
  private readonly store = inject(LocalStoreManager);
  private readonly churchAccess = inject(ChurchAccessService);
  private readonly rating = inject(AppRating);
  private readonly appStates = new Subject<AppState>();
  private _updateAppInProgress = false;

  readonly pushNotification = inject(PushPart);
  /** Emits each time the app becomes active again. */
  readonly appStateChanged = this.appStates.asObservable();

  constructor() {
    super('MobileService');
    inject(ChannelSwitch).addListenToSwitchChannel(() => this.performManualUpdate());
  }

  /** Resolves when the start may go on with the installed files; never while the app starts again on newer ones. */
  async isAppUpToDate(): Promise<void> {
    const isRestarting = !(await this.performManualUpdate());
    if (isRestarting) await new Promise<never>(() => undefined);
  }

  /** Brings the newest files. When there were any the app restarts and nothing is answered. */
  async performManualUpdate(): Promise<UpdateResult | undefined> {
    if (!environment.production) return { isUpdated: true };
    if (this._updateAppInProgress) return {};
    this._updateAppInProgress = true;
    try {
      if (await liveUpdate.check()) {
        if (!(await liveUpdate.download((percent) => this.progressLoading(percent))))
          throw new Error('All Files were not downloaded');
        await liveUpdate.extract();
        return await this.restart();
      }
      this._updateAppInProgress = false;
      return { isUpdated: true };
    } catch (error) {
      this._updateAppInProgress = false;
      this.logError('performManualUpdate', error);
      this.updatePanel?.style.setProperty('display', 'none');
      return { isUpdated: false };
    }
  }

  /** Something was typed meanwhile, or the person stays with it: the newer files are in place for the next start. */
  private async restart(): Promise<UpdateResult | undefined> {
    const panel = this.updatePanel?.style;
    const shown = panel?.display ?? '';
    // It would cover the question.
    panel?.setProperty('display', 'none');
    if (this.isTyping || !(await this.mayReload())) {
      this._updateAppInProgress = false;
      return { isUpdated: false };
    }
    panel?.setProperty('display', shown);
    await liveUpdate.reload();
    return undefined;
  }

  private mayReload(): Promise<boolean> {
    return new Promise((answer) =>
      this.layers.askBeforeReload(
        () => answer(true),
        () => answer(false),
      ),
    );
  }

  /** Shows how far the download is on the start page's update panel. */
  progressLoading(percent: number): void {
    const panel = this.updatePanel;
    if (percent > 0 && percent !== 100) panel?.style.setProperty('display', 'flex');
    const bar = panel?.querySelector<HTMLElement>('.progress-bar');
    if (bar) bar.style.width = bar.textContent = `${percent}%`;
  }

  updateAppIfAppStateChanged(): void {
    void App.appStateChange((state) => {
      if (!state.isActive) return;
      // The app restarts after an update: what a person has typed goes first, the files wait for the next time.
      if (!this.isTyping) void this.performManualUpdate();
      this.zone.run(() => this.appStates.next(state));
    });
  }

  addAppUrlOpenListener(): void {
    void App.appUrlOpen(({ url }) => this.zone.run(() => this.handleTenantFromLaunchedUrl(url)));
  }

  /** Leads an address to its church and page. */
  handleTenantFromLaunchedUrl(url: string): void {
    const data = getTenantDataFromUrl(url);
    const tenant = data.tenant.toLowerCase();
    if (!tenant) return;
    const clientId = this.store.getData<string>(PnClientIdKey)?.toLowerCase();
    const isOwnChurch = clientId === tenant;
    if (belongsInBrowser(url) || (isForm(url) && !isOwnChurch)) void Browser.openUrlInAppBrowser(url);
    else if (isOwnChurch || (!clientId && tenant === GENERIC_TENANT))
      leaveDialogs(this.injector, data.redirectUrl, () => void this.navigation.navigate(data.redirectUrl));
    else if (clientId) void Browser.openUrlInAppBrowser(url);
    else this.checkIfTenantFound(data, tenant);
  }

  /** The app belongs to the first church whose address opens it, and starts again for it. */
  checkIfTenantFound({ tenant, redirectUrl }: TenantData, clientId: string): void {
    this.churchAccess.checkIfChurchNameFound(tenant).subscribe(async ({ IsTenant }) => {
      if (!IsTenant) {
        void this.router.navigateByUrl(NoticePages.invalidTenant);
        return;
      }
      await this.store.setPermanentDataAsync(PnClientIdKey, clientId);
      this.layers.askBeforeReload(() => (this.window.location.href = this.window.location.origin + redirectUrl));
    });
  }

  /** Asks later, or not at all. */
  openAppRate(): Promise<void> {
    return this.rating.open();
  }

  private get isTyping(): boolean {
    return !!this.document.querySelector('.ng-dirty');
  }

  private get updatePanel(): HTMLElement | null {
    return this.document.querySelector('.loading-check-version');
  }
}
