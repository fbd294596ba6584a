/*
 * Starts the loading of the guest cards, leads to the login page, and lets allowed sites open
 * certain pages by window message. The cards come back through the store: the page dispatches a
 * request on init and reads the result as a signal, so the guest state must be provided where the
 * page is used. Inside a public frame it also fits that frame to whether there are cards.
 */
import { AsyncPipe, NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, effect, inject, Input, OnInit } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { Browser } from '@app/core/native/device-groups';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { environment } from '@app/core/settings/environment';
import { settings } from '@app/core/settings/settings';
import { WINDOW } from '@app/core/settings/window';
import { CreateAccountBtnComponent } from '../create-account/create-account-btn.component';
import { PublicLayoutComponent } from '../layout/public-layout.component';
import { PublicLayoutStyleService } from '../layout/public-layout-style.service';
import { GuestActions, guestFeature, selectGuestCardControls } from './guest.state';

/** What a site that shows the guest page in a frame may ask of it. */
interface GuestMessage {
  type: 'LOGIN' | 'EVENTS' | 'REGISTER' | 'EXTERNAL';
  payload?: { url?: string };
}

/**
 * EXTERNAL isn't here because its address comes with the message. A type that isn't listed, such
 * as LOGOUT, finds undefined and opens no page.
 */
const PAGES: Record<string, string | undefined> = {
  LOGIN: Actions.Account.loginUrl,
  EVENTS: '/events',
  REGISTER: Actions.CustomRegister.pageUrl,
};

/** What a visitor of a church sees first. */
@Component({
  selector: 'app-guest',
  imports: [AsyncPipe, CreateAccountBtnComponent, NgComponentOutlet, TranslatePipe],
  templateUrl: './guest.component.html',
  styleUrl: './guest.component.scss',
  host: { '(window:message)': 'follow($event)' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GuestComponent implements OnInit {
  /** The first load may block the screen. */
  @Input() showLoading = true;

  private readonly location = inject(LocationUtility);
  private readonly store = inject(Store);
  /**
   * Field initialisers run in order, so the store has to stand above this line.
   */
  readonly model = { isLoadingAction: false, guestCards: this.store.selectSignal(selectGuestCardControls) };
  /** Arrives while the cards do; the way to sign in doesn't wait for either. */
  protected readonly viewer = import('@app/pages/cards/cards-viewer.component').then((file) => file.CardsViewerComponent);

  private readonly navigation = inject(PnNavigation);
  private readonly route = inject(ActivatedRoute);
  private readonly window = inject(WINDOW);

  constructor() {
    // Has to be called during construction, since it injects services and creates an effect.
    this.fitLayout();
  }

  ngOnInit(): void {
    this.getGuestCards();
  }

  getGuestCards(): void {
    const churchId = this.route.snapshot.params[QueryStrings.churchId];
    this.store.dispatch(GuestActions.fetchCards({ churchId, showLoading: this.showLoading }));
  }

  /**
   * For church 7 the address is /7 followed by the login page's own; without a church it is the
   * login page alone.
   */
  async login(): Promise<void> {
    const church = this.route.snapshot.params[QueryStrings.churchId];
    this.model.isLoadingAction = true;
    await this.navigation.navigateByUrl((church ? `/${church}` : '') + Actions.Account.loginUrl);
    this.model.isLoadingAction = false;
  }

  protected follow({ origin, data }: MessageEvent<GuestMessage | null>): void {
    // The origin must equal an entry of the list as a whole; a matching beginning isn't enough.
    // Empty data ends here too, before its type is read.
    if (!settings.allowedMessageOrigins.includes(origin) || !data) return;
    const page = PAGES[data.type];
    if (page) void this.navigation.navigateByUrl(page);
    if (data.type === 'EXTERNAL') this.openExternal(data.payload?.url);
  }

  private openExternal(url?: string): void {
    // A message can carry any text as its address. One that isn't a web address, such as a
    // javascript: one, is dropped without a word.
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
    const isAnswered = this.store.selectSignal(guestFeature.selectIsAnswered);
    // Runs again when the answer or the cards change. Before the answer the class includes
    // wz-cards; an answer with no cards takes it away, and cards that come later bring it back.
    effect(() => {
      // Until it is known that there are none, cards have their place: nothing moves when they come.
      const isWithoutCards = isAnswered() && !this.model.guestCards().length;
      const pageClass = isWithoutCards ? 'guest-view' : 'guest-view wz-cards';
      // The margin is half the screen's height less 250px: 200px on a screen 900px high, and 0
      // from 500px downwards.
      style.fitLargePage(layout, true, pageClass, 'max(0px, 50dvh - 250px)');
    });
    layout.model.disableRedirectToLogin.set(true);
    // The frame can outlive this page, and the next one would otherwise inherit its width, class
    // and margin.
    inject(DestroyRef).onDestroy(() => style.fitLargePage(layout, false));
  }
}
