import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@app/core/auth/auth.service';
import { Actions } from '@app/core/constants/actions';
import { IconComponent } from '@app/shared/icon/icon.component';

interface OutcomeIcon {
  iconColor: string;
  iconName: string;
  iconPrefix: string;
}

/** The texts are keys of `showNotification`. */
interface Outcome {
  icon: OutcomeIcon;
  primaryMessage?: string;
  notificationMessage?: string;
}

const successIcon: OutcomeIcon = { iconColor: '', iconName: 'check-circle', iconPrefix: 'r' };
const warningIcon: OutcomeIcon = { iconColor: 'is-block', iconName: 'ban', iconPrefix: 's' };
const errorIcon: OutcomeIcon = { iconColor: 'is-error', iconName: 'times-circle', iconPrefix: 'r' };

const OUTCOMES = new Map<string | null, Outcome>([
  [
    'LoginForMeetingSuspended',
    { icon: warningIcon, primaryMessage: 'LoginFailed', notificationMessage: 'LoginForMeetingSuspended' },
  ],
  ['LoginFailed', { icon: warningIcon, primaryMessage: 'LoginFailed', notificationMessage: 'TryAgain' }],
  ['RegisterationFailed', { icon: errorIcon, primaryMessage: 'RegisterationFailed', notificationMessage: 'TryAgain' }],
  ['ResetPasswordInvalidUserToken', { icon: warningIcon, notificationMessage: 'ResetPasswordInvalidUserToken' }],
  ['ForgetPasswordUserNotFound', { icon: warningIcon, notificationMessage: 'ForgetPasswordUserNotFound' }],
  ['ErrorOccured', { icon: errorIcon, notificationMessage: 'ErrorOccured' }],
  ['ConfirmationMailSent', { icon: successIcon, notificationMessage: 'ConfirmationMailSent' }],
  ['PasswordChangedSuccessfully', { icon: successIcon, notificationMessage: 'PasswordChangedSuccessfully' }],
  ['ReportHack', { icon: successIcon, notificationMessage: 'ReportHack' }],
]);

/** How a sign-in, a new password or a report ended; the server's answers and links lead here. */
@Component({
  selector: 'pn-show-notification',
  imports: [IconComponent, RouterLink, TranslatePipe],
  template: `
    <div role="status">
      <pn-icon
        class="pn-true-notification {{ outcome.icon.iconColor }}"
        [icon]="[outcome.icon.iconName, outcome.icon.iconPrefix]"
      />
      @if (outcome.primaryMessage; as key) {
        <h2 [class]="outcome.icon.iconColor">{{ 'showNotification.' + key | translate }}</h2>
      }
      @if (outcome.notificationMessage; as key) {
        <p>{{ 'showNotification.' + key | translate }}</p>
      }
    </div>
    <a class="btn btn-primary w-100" [routerLink]="loginUrl" (click)="leave()">{{ 'login.logInButton' | translate }}</a>
  `,
  styleUrl: './show-notification.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ShowNotificationComponent {
  protected readonly loginUrl = Actions.Account.loginUrl;
  private readonly auth = inject(AuthService);
  private readonly type = inject(ActivatedRoute).snapshot.queryParamMap.get('notificationType');
  protected readonly outcome = OUTCOMES.get(this.type) ?? { icon: successIcon };

  /** Somebody else may be signed in where a new password was chosen: the login page would lead to their dashboard. */
  protected leave(): void {
    if (this.type === 'PasswordChangedSuccessfully') void this.auth.endSession();
  }
}
