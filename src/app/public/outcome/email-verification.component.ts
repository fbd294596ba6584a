import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { EmailVerificationService } from './email-verification.service';

/** Opened from an e-mail: confirms that its reader owns the address. */
@Component({ selector: 'pn-email-verification', template: '', changeDetection: ChangeDetectionStrategy.Eager })
export class EmailVerificationComponent {
  private readonly url = inject(UrlUtility);
  private readonly router = inject(Router);

  constructor() {
    const [userId, code] = ['userId', 'code'].map((name) => this.url.getParameterByName(name));
    inject(EmailVerificationService)
      .emailVerification(Number(userId) || 0, code)
      .subscribe(({ Type, RedirectAction }) => {
        // The data layer has followed the redirect of every other answer.
        if (RedirectAction && Type !== 'success' && Type !== 'error') void this.router.navigateByUrl(RedirectAction);
      });
  }
}
