import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AccountService } from '@app/core/api/account.service';
import { AuthService } from '@app/core/auth/auth.service';
import { QueryStrings } from '@app/core/constants/addresses';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { joinAddress } from '@app/core/utilities/join-address';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { isOnSite, webAddress } from '../cards/card-addresses';

/** The donate button: it leads to the address that the church has named, or to its own giving page. */
@Component({
  selector: 'pn-donation',
  imports: [IconComponent, TranslatePipe],
  template: `
    @if (canDonate) {
      <button
        type="button"
        class="btn"
        [class.is-working]="isloadingData"
        [disabled]="isloadingData"
        (click)="$event.stopPropagation(); donate()"
      >
        <pn-icon icon="hand-holding-heart" />{{ 'common.donate' | translate }}
      </button>
    }
  `,
  styles: `
    .btn {
      position: relative;
      padding-inline: var(--space-4);
      background: var(--warn);
      color: var(--surface);
      font-weight: 700;

      @supports (color: color-mix(in oklab, red, red)) {
        &:hover {
          background: color-mix(in oklab, var(--warn) 88%, black);
        }
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DonationComponent {
  private readonly globals = inject(Globals);
  private readonly navigation = inject(PnNavigation);
  private readonly auth = inject(AuthService);
  private readonly account = inject(AccountService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly church = this.globals.ApplicationSettings;

  @Input() link: string | null | undefined = this.church?.DonationLink;
  @Input() canDonate = !!(this.church?.CanDonate || this.church?.DonationLink);
  /** Without one, gifts go where the church takes them. */
  @Input() givingChurchServiceId?: string;
  protected isloadingData = false;

  donate(): void {
    const site = this.globals.currentUserSettingsVm?.FullDomainName || this.church?.FullDomainName;
    // Whoever has just signed in gets the settings of their own church a moment later.
    const givingPage = `/Giving/${this.givingChurchServiceId ?? this.globals.ApplicationSettings?.GivingChurchServiceId ?? ''}`;
    if (!this.link && !environment.isNative) return void this.navigation.navigateByUrl(givingPage, null, false);
    const address = webAddress(this.link || joinAddress(site, givingPage));
    if (!address || this.isloadingData) return;
    if (environment.isNative && this.auth.isLoggedIn && isOnSite(address, site)) this.openSignedIn(address);
    else this.navigation.openUrlInBrowser(address.href);
  }

  /** The phone's browser doesn't know the user; a token for one use signs them in there. */
  private openSignedIn(address: URL): void {
    this.isloadingData = true;
    this.requests.ask(
      this.account.getSingleTimeToken(),
      ({ Type, ResultData: token }) => {
        this.isloadingData = false;
        if (Type === 'success' && token) address.searchParams.set(QueryStrings.singleTimeToken, token);
        this.navigation.openUrlInBrowser(address.href);
      },
      () => (this.isloadingData = false),
    );
  }
}
