import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { AuthService } from '@app/core/auth/auth.service';
import { quietly } from '@app/core/data/failures';
import { isAccepted } from '@app/core/data/json-action-result';
import { Globals } from '@app/core/state/globals';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { untilAnswered } from '@app/shared/requests/until-answered';
import { EmailVerificationService } from './email-verification.service';

/** Opened from an e-mail: confirms that its reader owns the address. */
@Component({ selector: 'pn-email-verification', template: '', changeDetection: ChangeDetectionStrategy.Eager })
export class EmailVerificationComponent {
  private readonly url = inject(UrlUtility);
  private readonly router = inject(Router);
  private readonly auth = inject(AuthService);
  private readonly globals = inject(Globals);

  constructor() {
    const [userId, code] = ['userId', 'code'].map((name) => this.url.getParameterByName(name));
    inject(EmailVerificationService)
      .emailVerification(Number(userId) || 0, code)
      .pipe(untilAnswered())
      .subscribe((answer) => {
        const { Type, RedirectAction } = answer;
        if (isAccepted(answer)) this.renewUser();
        // The data layer has followed the redirect of every other answer.
        if (RedirectAction && Type !== 'success' && Type !== 'error') void this.router.navigateByUrl(RedirectAction);
      });
  }

  /** The settings of the signed-in user are older than the confirmation, and the confirmed address may be somebody else's. */
  private renewUser(): void {
    const user = this.globals.currentUserSettingsVm;
    if (!user) return;
    this.auth
      .getCurrentUserSettings(user.CurrentChurchServiceId)
      .pipe(quietly())
      .subscribe({ next: (now) => (user.IsUserEmailConfirmed = !!now?.IsUserEmailConfirmed), error: () => undefined });
  }
}
