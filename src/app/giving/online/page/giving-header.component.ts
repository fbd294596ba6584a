import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@app/core/auth/auth.service';
import { Globals } from '@app/core/state/globals';
import { CreateAccountBtnComponent } from '@app/public/member-screens';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { PnMenuComponent } from '@app/shell/screens';

/** Names the church above the giving page, and lets the giver sign in or out. */
@Component({
  selector: 'pn-giving-header',
  imports: [CreateAccountBtnComponent, IconComponent, SrcDirective, TranslatePipe],
  template: `<img churchPhoto alt="" width="50" height="50" [pnSrc]="photoPath" />
    <h1>{{ serviceName }}</h1>
    @if (isLoggedIn) {
      <span
        >{{ 'login.loggedInAs' | translate }} <strong>{{ userName }}</strong></span
      >
      <button type="button" class="btn btn-link" (click)="account.logout()">
        <pn-icon class="flip-rtl" icon="sign-out" />{{ 'menu.signOut' | translate }}
      </button>
    } @else {
      <button type="button" class="btn btn-outline-primary" (click)="logIn()">{{ 'login.logInButton' | translate }}</button>
      <pn-create-account-btn hideLabel />
    }`,
  styles: `
    img {
      border-radius: var(--corner-full);
      object-fit: cover;
    }
    h1 {
      flex: 1 1 15rem;
      margin: 0;
      font-size: var(--text-xl);
    }
  `,
  host: { class: 'd-flex flex-wrap align-items-center gap-3' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GivingHeaderComponent {
  @Input() photoPath = '';
  @Input() serviceName = '';
  protected readonly isLoggedIn = inject(AuthService).isLoggedIn;
  protected readonly userName = inject(Globals).currentUserSettingsVm?.Menu.LoggedInUserName;
  protected readonly account = inject(PnMenuComponent);
  private readonly router = inject(Router);

  protected logIn(): void {
    void this.router.navigate(['/Account/Login'], { queryParams: { returnUrl: this.router.url } });
  }
}
