import { inject, Injectable, Injector } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { SwUpdate } from '@angular/service-worker';
import { filter, first } from 'rxjs';
import { lastPress } from '../layers/first-heard';
import { Layers } from '../layers/layers';
import { App, Device } from '../native/device-groups';
import { pageOf } from '../navigation/shown-url';
import { appVersions, environment } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { compareVersions, VersionCheckBase } from '../utilities/versions';

/** Pages that a visitor has open only for a moment take a new version without asking. */
const PUBLIC_PAGES =
  /(?:\b|_)(?:\/Account\/Login|\/Account\/Register|\/Calendar\/|\/forms\/|\/events\/?|\/Giving\/|\/ForgetPassword|\/FamilyRegister)(?:\b|_)/i;

/** Sees to it that nobody keeps working on files that are out of date. */
@Injectable({ providedIn: 'root' })
export class VersionCheckService extends VersionCheckBase {
  private readonly updates = inject(SwUpdate, { optional: true });
  private readonly window = inject(WINDOW);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);
  private readonly layers = inject(Layers);

  initVersionCheck(): void {
    void this.checkVersion();
  }

  async checkVersion(): Promise<void> {
    if (!environment.production) return;
    if (environment.isNative) this.showNotificationIfChanged(await this.isShellOutdated());
    else this.listenToUpdates();
  }

  /** Looks for a new version now: a refused request may come from old files. */
  checkForUpdate(): void {
    if (!environment.production || environment.isNative || !this.updates?.isEnabled) return;
    this.updates.checkForUpdate().catch(() => undefined);
  }

  showNotificationIfChanged(changed: boolean): void {
    if (changed) void this.showNotificationUpdate();
  }

  async showNotificationUpdate(): Promise<void> {
    const [{ DialogUtilityService }, { UpdateAppComponent }] = await Promise.all([
      import('@app/shared/dialogs/dialog-utility.service'),
      import('./update-app.component'),
    ]);
    // On a slow line somebody may have begun to write by then, who could save nothing below a question that can't be closed.
    if (!environment.isNative && !this.isPageFree) return this.offerAfterNavigation();
    this.injector.get(DialogUtilityService).openDialog(UpdateAppComponent, null, 'sm', '', true);
  }

  private async isShellOutdated(): Promise<boolean> {
    const [{ platform }, { version }] = await Promise.all([Device.getInfo(), App.getInfo()]);
    return platform !== 'web' && compareVersions(version, appVersions[platform]);
  }

  private listenToUpdates(): void {
    this.updates?.versionUpdates.pipe(filter(({ type }) => type === 'VERSION_READY')).subscribe(() => void this.offerUpdate());
  }

  /** What somebody is filling in isn't lost to an update. */
  private async offerUpdate(isNewPage = false): Promise<void> {
    const { document, location } = this.window;
    const isPublic = PUBLIC_PAGES.test(location.href);
    // A card number lies in its provider's frame, and the thanks for a gift come only once.
    const isUsed = !isNewPage && (lastPress() > 0 || document.activeElement?.matches('iframe'));
    const isFree = isPublic ? !isUsed && !document.querySelector('.ng-dirty') : this.isPageFree;
    if (!isFree) return this.offerAfterNavigation();
    if (!isPublic) return this.showNotificationUpdate();
    await this.updates?.activateUpdate();
    this.window.location.reload();
  }

  private get isPageFree(): boolean {
    return this.layers.isPageFree && !this.window.document.querySelector('.ng-dirty');
  }

  private offerAfterNavigation(): void {
    const page = pageOf(this.router);
    const ended = this.router.events.pipe(first((event) => event instanceof NavigationEnd));
    ended.subscribe(() => void this.offerUpdate(pageOf(this.router) !== page));
  }
}
