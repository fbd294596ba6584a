/*
 * Works out from the church's settings, the sign-in state and the platform which way to sign up is
 * offered, and leads a new person to the registration page. The getters build on each other and
 * keep nothing, so each read follows the current global settings. Missing settings count as the
 * shared site with registration closed.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@app/core/auth/auth.service';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { Utility } from '@app/core/native/device-groups';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';

/** The way to sign up: a new church on the service's own site, a new person on a church's site where it allows that. */
@Component({
  selector: 'pn-create-account-btn',
  imports: [RouterLink, TranslatePipe],
  templateUrl: './create-account-btn.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CreateAccountBtnComponent {
  /** Leaves out the line above the button. */
  @Input({ transform: booleanAttribute }) hideLabel = false;
  /** Classes for the link and the button. */
  @Input() btnClass = '';

  protected readonly registerUrl = '/Account/Register';
  protected disableCreateAccountBtn = false;

  private readonly globals = inject(Globals);
  private readonly auth = inject(AuthService);
  private readonly route = inject(ActivatedRoute);
  private readonly navigation = inject(PnNavigation);
  private readonly translate = inject(TranslateService);

  /**
   * All three conditions must hold: a signed-in user on the shared site gets the offer for a new
   * person instead, and the native app gets none.
   */
  protected get isForNewChurch(): boolean {
    return !this.isChurchSite && !this.auth.isLoggedIn && !environment.isNative;
  }

  /**
   * Being signed in is enough, whatever the church's settings say.
   */
  protected get isStandaloneSignUpEnabled(): boolean {
    return this.auth.isLoggedIn || this.isRegistrationOpen;
  }

  protected get isLabelVisible(): boolean {
    return !this.hideLabel && (!this.isChurchSite || this.isRegistrationOpen);
  }

  /**
   * The address has up to three parts. For a custom form in French and church 7 they are /fr,
   * /Register and /7; without a custom form the language is left out, which gives /Register/7.
   */
  protected async standaloneSignUp(): Promise<void> {
    const language = this.isCustomRegistrationEnabled ? `/${this.translate.getCurrentLanguage()}` : '';
    const church = this.route.snapshot.params[QueryStrings.churchId];
    this.disableCreateAccountBtn = true;
    await this.navigation.navigateByUrl(language + Actions.CustomRegister.pageUrl + (church ? `/${church}` : ''));
    this.disableCreateAccountBtn = false;
  }

  private get isChurchSite(): boolean {
    return !!this.globals.ApplicationSettings?.IsStandaloneEnabled;
  }

  /** Apple's store allows no registration of a church's own making in an app. */
  private get isCustomRegistrationEnabled(): boolean {
    return !!this.globals.ApplicationSettings?.IsCustomRegistrationEnabled && !(environment.isNative && Utility.isIOS);
  }

  private get isRegistrationOpen(): boolean {
    const settings = this.globals.ApplicationSettings;
    if (!settings?.IsStandaloneEnabled) return false;
    // With a custom form this line decides alone. In the iOS app the answer is therefore no, even
    // if the church also has registration for existing people switched on.
    if (settings.IsCustomRegistrationEnabled) return this.isCustomRegistrationEnabled && settings.IsNewRegistrationEnabled;
    return settings.IsExistingRegistrationEnabled || settings.IsNewRegistrationEnabled;
  }
}
