import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { catchError, map, of, timeout } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { quietly } from '@app/core/data/failures';
import { answerOnce } from '@app/core/guards/answer-once';
import { MenuService } from '@app/core/menu/menu.service';
import { Globals } from '@app/core/state/globals';
import { EMPTY_PAGE } from './leave-page';

/** In milliseconds. Where an answer hangs, the page opens as before. */
const LONGEST_WAIT = 5000;

/** The office may have approved somebody since their last page: the next one is built with what they may do now. */
export const approvalGuard: CanActivateFn = (_route, { url }) => {
  const [globals, menu] = [inject(Globals), inject(MenuService)];
  const user = globals.currentUserSettingsVm;
  // The empty page comes before another church and before signing out, which wait for no answer.
  if (!user?.IsPendingApproval || url === EMPTY_PAGE) return true;
  return answerOnce(
    inject(AuthService)
      .getCurrentUserSettings(user.CurrentChurchServiceId, undefined, true)
      .pipe(
        quietly(),
        timeout(LONGEST_WAIT),
        catchError(() => of(null)),
        map((now) => {
          if (now) globals.currentUserSettingsVm = now;
          if (now) menu.set(now.Menu);
          return true;
        }),
      ),
  );
};
