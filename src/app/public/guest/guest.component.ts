import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { Browser } from '@app/core/native/device-groups';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { environment } from '@app/core/settings/environment';
import { settings } from '@app/core/settings/settings';
import { WINDOW } from '@app/core/settings/window';
import { CreateAccountBtnComponent } from '../create-account/create-account-btn.component';
import { PublicLayoutComponent } from '../layout/public-layout.component';
import { PublicLayoutStyleService } from '../layout/public-layout-style.service';

/** What a site that shows the guest page in a frame may ask of it. */
interface GuestMessage {
  type: 'LOGIN' | 'EVENTS' | 'REGISTER' | 'EXTERNAL';
  payload?: { url?: string };
}

const PAGES: Record<string, string | undefined> = {
  LOGIN: Actions.Account.loginUrl,
  EVENTS: '/events',
  REGISTER: Actions.CustomRegister.pageUrl,
};

/** What a visitor of a church sees first. */
@Component({
  selector: 'app-guest',
  imports: [CreateAccountBtnComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="btn btn-primary"
      [class.is-working]="model.isLoadingAction"
      [disabled]="model.isLoadingAction"
      (click)="login()"
    >
      {{ 'login.Login' | translate }}
    </button>
    <pn-create-account-btn hideLabel />
  `,
  styleUrl: './guest.component.scss',
  host: { '(window:message)': 'follow($event)' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GuestComponent extends BaseComponent {
  readonly model = { isLoadingAction: false };

  private readonly navigation = inject(PnNavigation);
  private readonly route = inject(ActivatedRoute);
  private readonly window = inject(WINDOW);

  constructor() {
    super('GuestComponent');
    this.fitLayout();
  }

  async login(): Promise<void> {
    const church = this.route.snapshot.params[QueryStrings.churchId];
    this.model.isLoadingAction = true;
    await this.navigation.navigateByUrl((church ? `/${church}` : '') + Actions.Account.loginUrl);
    this.model.isLoadingAction = false;
  }

  protected follow({ origin, data }: MessageEvent<GuestMessage | null>): void {
    if (!settings.allowedMessageOrigins.includes(origin) || !data) return;
    const page = PAGES[data.type];
    if (page) void this.navigation.navigateByUrl(page);
    if (data.type === 'EXTERNAL') this.openExternal(data.payload?.url);
  }

  private openExternal(url?: string): void {
    if (!url || !this.location.isWebAddress(url)) return;
    if (environment.isNative) void Browser.openUrlInAppBrowser(url);
    // Further messages use the same window.
    else this.window.open(url, '_target');
  }

  /** A preview of the page has no public frame around it. */
  private fitLayout(): void {
    const layout = inject(PublicLayoutComponent, { optional: true });
    if (!layout) return;
    const style = inject(PublicLayoutStyleService);
    style.fitLargePage(layout, true, 'guest-view', 'max(0px, 50dvh - 250px)');
    layout.model.disableRedirectToLogin.set(true);
    inject(DestroyRef).onDestroy(() => style.fitLargePage(layout, false));
  }
}
