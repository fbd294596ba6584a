import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { AppURLs } from '../constants/actions';
import { PnNavigation } from '../navigation/pn-navigation';
import { isEntryOfRefused } from '../navigation/refused-entry';
import { Globals } from '../state/globals';

const NOT_AUTHORISED_PAGE = '/Core/Error/NotAuthorized';

/** Leads a signed-in user away from a page that isn't theirs. */
@Injectable({ providedIn: 'root' })
export class RefusedPageService {
  private readonly router = inject(Router);
  private readonly globals = inject(Globals);
  private readonly navigation = inject(PnNavigation);

  /** Opens the user's dashboard; when that is what was refused, the page that says so. Answers for the guard. */
  leave(refusedUrl: string): false {
    const dashboard = this.globals.currentUserSettingsVm?.Menu?.DashboardUrl || AppURLs.CoreUrls.DashboardUrl;
    const instead = this.isSamePage(refusedUrl, dashboard) ? NOT_AUTHORISED_PAGE : dashboard;
    void this.navigation.navigateByUrl(instead, null, true, false, isEntryOfRefused(this.router));
    return false;
  }

  private isSamePage(one: string, other: string): boolean {
    const [first, second] = [one, other].map((url) => {
      const path = this.globals.location.getPrimaryPath(url);
      return this.globals.location.getUrlWithoutServiceId(path);
    });
    return first === second;
  }
}
