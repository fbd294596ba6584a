import {
  AfterViewInit,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  DestroyRef,
  DOCUMENT,
  ElementRef,
  inject,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Title } from '@angular/platform-browser';
import { ActivatedRoute, NavigationEnd, Router, RouterLink, RouterOutlet, Scroll } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { combineLatest, filter, startWith } from 'rxjs';
import { deviceForm } from '@app/core/base/device-form';
import { Actions } from '@app/core/constants/actions';
import { Paths } from '@app/core/constants/fields';
import { appStoreLink } from '@app/core/native/app-store-link';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { pageOf } from '@app/core/navigation/shown-url';
import { WINDOW } from '@app/core/settings/window';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { isLoaded } from '@app/core/start/until-loaded';
import { AccountState, selectAccountState } from '@app/core/state/account-state';
import { AppRefreshRequest, Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { applyLayoutColor } from '@app/core/utilities/theme-color';
import { DonationComponent } from '@app/pages/member-screens';
import { ChangeLanguageComponent } from '@app/shared/change-language/change-language.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { FileAddressService } from '@app/shared/images/file-address.service';
import { SrcDirective } from '@app/shared/images/src.directive';
import { LoadFailureComponent } from '@app/shared/requests/load-failure.component';
import { PublicLayoutOptions, publicLayoutOptions } from './public-layout-options';

const OWN_TITLE = 'Verezezo - Church Management Software';
const OWN_LOGO = 'assets/images/public-page-logo.png';

/** A visit often begins on these: there is nothing to go back to yet. */
const FIRST_PAGES = [Actions.Account.loginUrl, '/events', Actions.CustomRegister.pageUrl, '/guest'];

/** Visitors with a phone are offered the app where they sign in or up. */
const PAGES_WITH_APP = ['/account/login', '/register', '/guest'];

/** How a page changes the frame around it. */
interface AdditionalStyles {
  /** A CSS width, or empty for the usual one. */
  maxWidth?: string;
  css?: Record<string, string>;
  pageClass?: string;
}

type PageGlobals = { navigateByUrl?: (url: string) => unknown };

/**
 * The frame of every public page: the church's logo, name and colour, and the way back.
 * A page changes it while it is being drawn, so what pages may change are signals.
 */
@Component({
  selector: 'pn-public-layout',
  imports: [
    ChangeLanguageComponent,
    DonationComponent,
    IconComponent,
    LoadFailureComponent,
    RouterLink,
    RouterOutlet,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './public-layout.component.html',
  styleUrl: './public-layout.component.scss',
  host: { '[class.embedded]': 'options.isEmbed' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PublicLayoutComponent implements AfterViewInit {
  /** A page sets it to have the Back button in any case. */
  readonly displayBackButton = signal(false);

  protected readonly loginUrl = Actions.Account.loginUrl;
  protected isPageShown = true;
  protected readonly isLanguageShown = signal(true);
  protected readonly hasDonation = isLoaded(() => import('@app/pages/member-screens'));
  private readonly location = inject(LocationUtility);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly globals = inject(Globals);
  private readonly previousRoute = inject(PreviousRouteService);
  private readonly tenant = inject(TenantService);
  private readonly title = inject(Title);
  private readonly files = inject(FileAddressService);
  private readonly document = inject(DOCUMENT);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private accountState: AccountState | null = null;

  readonly model = this.initModel();

  constructor() {
    fadeOutLoadingView();
    this.followRedirects();
    this.keepHeights();
    applyLayoutColor(this.document, this.options.color, this.options.isEmbed);
    this.globals.refreshAppAnnounced$.pipe(takeUntilDestroyed()).subscribe((request) => void this.showPageAnew(request));
    const navigations = this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      startWith(null),
    );
    combineLatest([inject(Store).select(selectAccountState), navigations])
      .pipe(takeUntilDestroyed())
      .subscribe(([church]) => {
        this.accountState = church;
        this.showChurch();
      });
  }

  initModel() {
    return {
      logoPath: OWN_LOGO,
      serviceName: '',
      additionalStyles: signal<AdditionalStyles>({}),
      /** The logo leads nowhere. */
      disableRedirectToLogin: signal(this.options.isEmbed),
    };
  }

  ngAfterViewInit(): void {
    const tell = (height: number) => this.element.style.setProperty('--public-name-logo-height', `${height}px`);
    const header = this.element.querySelector('header');
    if (!header) return tell(0);
    // Known with the first frame: asked for any earlier, the page would be laid out once more for it.
    const observer = new IntersectionObserver(([{ boundingClientRect }]) => {
      observer.disconnect();
      tell(Math.round(boundingClientRect.height));
    });
    observer.observe(header);
  }

  get options(): PublicLayoutOptions {
    return publicLayoutOptions(this.route.snapshot.queryParamMap);
  }

  /** An empty width is the usual one. */
  changeMaxWidth(width: string): void {
    this.model.additionalStyles.update((styles) => ({ ...styles, maxWidth: width }));
  }

  langSwitcher(show = false): void {
    this.isLanguageShown.set(show);
  }

  /** The church that a page named, or else the site's own, also in the browser's tab. */
  showChurch(): void {
    const site = this.globals.ApplicationSettings;
    const name = this.accountState?.name || site?.ChurchServiceName || '';
    const logo = this.accountState?.logoPath || site?.LogoPath || '';
    this.model.serviceName = name;
    this.model.logoPath = (site?.IsStandaloneEnabled && logo) || OWN_LOGO;
    this.title.setTitle(name || OWN_TITLE);
    const favicon = logo && logo !== Paths.ChurchDefaultPhoto ? this.files.of(logo) : Paths.productIcon;
    this.document.querySelector('link[rel~="icon"]')?.setAttribute('href', favicon);
  }

  protected get isBackVisible(): boolean {
    return this.displayBackButton() || this.previousRoute.isBackEnabled || !FIRST_PAGES.some((page) => this.path.includes(page));
  }

  protected get isDonateBtnVisible(): boolean {
    return this.tenant.showsPublicDonateButton && this.path.includes(this.loginUrl);
  }

  protected get anchorUrl(): string | undefined {
    const path = this.path.toLowerCase();
    const isOffered = PAGES_WITH_APP.some((page) => path.includes(page)) && deviceForm.isMobileOriPadPortraitBrowser();
    return isOffered ? appStoreLink(this.globals.appStoreLinks) : undefined;
  }

  protected goBack(): void {
    if (this.previousRoute.isBackEnabled) this.previousRoute.goBack();
    else void this.router.navigateByUrl('/');
  }

  private get path(): string {
    return this.location.getPrimaryPath(this.router.url);
  }

  /** The server's answers name the next page; whoever shows them finds this way to it on the window. */
  private followRedirects(): void {
    const page = inject(WINDOW) as PageGlobals;
    const navigateByUrl = (url: string) => this.router.navigateByUrl(url);
    page.navigateByUrl = navigateByUrl;
    inject(DestroyRef).onDestroy(() => {
      if (page.navigateByUrl === navigateByUrl) delete page.navigateByUrl;
    });
  }

  /** Another page begins at its top. Back leads to where it stood, as soon as so much of it is there again. */
  private keepHeights(): void {
    const window = inject(WINDOW);
    // The browser does it before the page is there, and also when only a dialog or a list closes.
    window.history.scrollRestoration = 'manual';
    let page = '';
    let growth: ResizeObserver | undefined;
    const scrollTo = (height: number) => {
      let reached = window.scrollY;
      growth = new ResizeObserver(() => {
        // Whoever scrolls meanwhile stays there.
        const isMoved = window.scrollY !== reached;
        if (!isMoved) window.scrollTo(0, height);
        reached = window.scrollY;
        if (isMoved || reached >= height) growth?.disconnect();
      });
      growth.observe(this.element);
    };
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (!(event instanceof Scroll) || pageOf(this.router) === page) return;
      page = pageOf(this.router);
      growth?.disconnect();
      scrollTo(event.position?.[1] ?? 0);
    });
    inject(DestroyRef).onDestroy(() => growth?.disconnect());
  }

  /** The outlet makes its page anew when it comes back. */
  private async showPageAnew({ route, callBack }: AppRefreshRequest): Promise<void> {
    // The connection is back: what a visitor has typed is worth more than a fresh page, and the next page is one anyway.
    if (!route && !callBack && this.document.querySelector('.ng-dirty')) return;
    const current = this.router.url;
    this.isPageShown = false;
    this.changes.detectChanges();
    await this.router.navigateByUrl(route ?? current, {
      onSameUrlNavigation: 'reload',
      skipLocationChange: !route || route === current,
    });
    this.isPageShown = true;
    callBack?.();
  }
}
