/*
 * Shows the picture and name of the church beside the name of a member, with the picture as a
 * button that leads home. Both the display and the target depend on whether user settings are
 * there: with them the user's current service and dashboard are used, without them the general
 * settings and the login page.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@app/core/auth/auth.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { Globals } from '@app/core/state/globals';
import { SrcDirective } from '@app/shared/images/src.directive';

@Component({
  selector: 'pn-email-volunteers-header',
  imports: [SrcDirective, TranslatePipe],
  template: `
    <div class="d-flex align-items-center gap-2">
      <button
        type="button"
        [title]="'common.homePage' | translate"
        [attr.aria-label]="'common.homePage' | translate"
        (click)="navigateToHome()"
      >
        <img loading="lazy" width="50" height="50" alt="" churchPhoto [pnSrc]="model.photoPath" />
      </button>
      <b
        ><bdi>{{ model.serviceName }}</bdi></b
      >
    </div>
    <b
      ><bdi>{{ memberName() }}</bdi></b
    >
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2);
      overflow-wrap: anywhere;

      @media (width >= 769px) {
        flex-direction: row;
      }
    }
    button {
      flex: none;
      padding: 0;
      border: 0;
      border-radius: 50%;
      background: none;
      cursor: pointer;
    }
    img {
      display: block;
      border-radius: 50%;
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmailVolunteersHeaderComponent {
  readonly memberName = input('');
  private readonly navigation = inject(PnNavigation);
  private readonly auth = inject(AuthService);
  private readonly user = inject(Globals).currentUserSettingsVm;
  private readonly church = inject(Globals).ApplicationSettings;
  /**
   * Worked out once, when the component is created, so later changes in Globals don't show. It
   * reads user and church, which therefore have to be declared above it. If the settings are
   * missing too, both values are undefined.
   */
  readonly model = this.user
    ? { serviceName: this.user.CurrentChurchServiceName, photoPath: this.user.Menu.CurrentServicePhotoPath }
    : { serviceName: this.church?.ChurchServiceName, photoPath: this.church?.LogoPath };

  navigateToHome(): void {
    // Both are needed: the settings hold the dashboard's address, and without a login that page
    // isn't the place to go.
    if (this.auth.isLoggedIn && this.user) void this.navigation.navigateByUrl(this.user.Menu.DashboardUrl);
    else void this.navigation.navigateToLoginPage();
  }
}
