import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { AppURLs, NoticePages } from '../constants/actions';
import { PnNavigation } from '../navigation/pn-navigation';
import { isEntryOfRefused } from '../navigation/refused-entry';
import { Globals } from '../state/globals';
import { TranslateService } from '../translate/translate.service';
import { NotificationsUtility } from '../utilities/notifications.utility';

/** Leads a signed-in user away from a page that isn't theirs. */
@Injectable({ providedIn: 'root' })
export class RefusedPageService {
  private readonly router = inject(Router);
  private readonly globals = inject(Globals);
  private readonly navigation = inject(PnNavigation);
  private readonly translate = inject(TranslateService);

  /** For a page that was asked for, as by a colleague's link: the dashboard alone would look like a broken link. */
  refuse(refusedUrl: string): false {
    void this.openInstead(refusedUrl).then((instead) => {
      if (instead === NoticePages.notAuthorized) return;
      new NotificationsUtility().showMessage(this.translate.instant('common.notAuthorized'), 'attention');
    });
    return false;
  }

  /** Opens the user's dashboard; when that is what was refused, the page that says so. Answers for the guard. */
  leave(refusedUrl: string): false {
    void this.openInstead(refusedUrl);
    return false;
  }

  private async openInstead(refusedUrl: string): Promise<string> {
    const dashboard = this.globals.currentUserSettingsVm?.Menu?.DashboardUrl || AppURLs.CoreUrls.DashboardUrl;
    const instead = this.isSamePage(refusedUrl, dashboard) ? NoticePages.notAuthorized : dashboard;
    await this.navigation.navigateByUrl(instead, null, true, false, isEntryOfRefused(this.router));
    return instead;
  }

  private isSamePage(one: string, other: string): boolean {
    // Whoever has left a church may have its dashboard among their bookmarks.
    const church = this.globals.location.getServiceIdFromUrl(one);
    if (church && church !== String(this.navigation.CurrentChurchServiceId)) return false;
    const [first, second] = [one, other].map((url) => {
      const path = this.globals.location.getPrimaryPath(url);
      return this.globals.location.getUrlWithoutServiceId(path);
    });
    return first === second;
  }
}
