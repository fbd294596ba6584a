import { inject, Injectable } from '@angular/core';
import { VerezezoStoreURL } from '../constants/product';
import { FreeMoment } from '../prompts/free-moment';
import { WINDOW } from '../settings/window';
import { BrandedAppService } from '../start/branded-app.service';
import { Globals } from '../state/globals';
import { LocalStoreManager } from '../storage/local-store-manager';
import { TranslateService } from '../translate/translate.service';
import { compareVersions } from '../utilities/versions';
import { AlertControllerService } from './alert-controller.service';
import { App, Utility } from './device-groups';

const WAIT = 30_000;
/** Holds the version of the app at which the person last answered. */
const IS_APP_RATED = 'isAppRated';

/** Asks once for each version of the app whether the person wants to rate it. */
@Injectable({ providedIn: 'root' })
export class AppRating {
  private readonly store = inject(LocalStoreManager);
  private readonly globals = inject(Globals);
  private readonly app = inject(BrandedAppService);
  private readonly alerts = inject(AlertControllerService);
  private readonly translate = inject(TranslateService);
  private readonly window = inject(WINDOW);
  private readonly freeMoment = inject(FreeMoment);

  async open(): Promise<void> {
    const { name: appName, version } = await App.getInfo();
    const answered = this.store.getData<{ version: string }>(IS_APP_RATED);
    if ((answered && !compareVersions(answered.version, version)) || !this.isAllowedToOpenAppRate()) return;
    const remember = () => this.store.setPermanentData(IS_APP_RATED, { version });
    this.freeMoment.for(IS_APP_RATED, WAIT).subscribe(() => {
      void this.alerts.create({
        header: this.translate.instant('appRate.doYouEnjoyApp', { appName }),
        message: this.translate.instant('appRate.ifYouEnjoyApp'),
        confirmBtnText: this.translate.instant('appRate.rateItNow'),
        cancelHandler: remember,
        confirmHandler: () => {
          remember();
          this.window.location.href = this.storeLink;
        },
      });
    });
  }

  /** A church's own app isn't rated on the page of the service's app, nor without a page of its own. */
  isAllowedToOpenAppRate(): boolean {
    const { ios, android } = VerezezoStoreURL;
    const isOwnPage = !this.app.isBrandedApp || this.storeLink !== (Utility.isIOS ? ios : android);
    return isOwnPage && this.storeLink.startsWith('https://');
  }

  private get storeLink(): string {
    const links = this.globals.appStoreLinks;
    return (Utility.isIOS ? links?.IosStoreLink : links?.AndroidStoreLink) ?? '';
  }
}
