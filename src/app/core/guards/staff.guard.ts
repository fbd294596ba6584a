import { inject } from '@angular/core';
import type { CanActivateChildFn } from '@angular/router';
import { PnNavigation } from '../navigation/pn-navigation';
import { Globals } from '../state/globals';
import { RefusedPageService } from './refused-page.service';

/** The staff's pages: a member, led there by a colleague's link or a push message, only gets what the own menu has, too. */
export const staffGuard: CanActivateChildFn = (_route, { url }) => {
  const { loggedInMemberAccess, currentUserSettingsVm: user, location } = inject(Globals);
  // In another church service the person may be staff.
  const isOwn = location.getServiceIdFromUrl(url) === String(user?.CurrentChurchServiceId);
  if (!loggedInMemberAccess || !isOwn || url.includes('/Core/Error/')) return true;
  const page = location.getUrlWithoutServiceId(location.getPrimaryPath(url));
  return !!inject(PnNavigation).getMenuItem(page) || inject(RefusedPageService).refuse(url);
};
