import { CdkScrollable } from '@angular/cdk/scrolling';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DOCUMENT,
  ElementRef,
  inject,
  OnInit,
  signal,
  ViewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router, RouterOutlet } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { Paths } from '@app/core/constants/fields';
import { beginPage, focusOn } from '@app/core/heard/kept-focus';
import { MenuService } from '@app/core/menu/menu.service';
import { MobileService } from '@app/core/native/mobile.service';
import { FcmActions } from '@app/core/push/fcm';
import { FbRealtimeDatabaseActions } from '@app/core/push/realtime-database';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { Globals } from '@app/core/state/globals';
import { updateSessionRecorderData } from '@app/core/state/session.actions';
import { TranslateService } from '@app/core/translate/translate.service';
import { SmartFollowUpDialogService } from '@app/follow-up';
import { FabButtonComponent } from '@app/shared/floating-action/fab-button.component';
import { FileAddressService } from '@app/shared/images/file-address.service';
import { LoadFailureComponent } from '@app/shared/requests/load-failure.component';
import { AlertsComponent } from '../alerts/alerts.component';
import { AppRateService } from '../app-rate/app-rate.service';
import { ChatSupportComponent } from '../chat-support/chat-support.component';
import { DownloadAppService } from '../download-app/download-app.service';
import { HeaderComponent } from '../header/header.component';
import { HelpComponent } from '../help/help.component';
import { MenuComponent } from '../menu/menu.component';
import { MenuTabsComponent } from '../menu/menu-tabs.component';
import { UserTasksToolbarComponent } from '../menu/user-tasks-toolbar.component';
import { AppRefresh } from './app-refresh';
import { EmptyPageComponent } from './empty-page.component';
import { MiniHedaerComponent } from './mini-hedaer.component';
import { installPageGlobals } from './page-globals';
import { ShellState } from './shell-state';
import { SiteRtlComponent } from './site-rtl.component';

/** A church of more people than this has seen enough of the app to rate it. */
const PEOPLE_BEFORE_RATING = 25;

/** The frame around every signed-in page. */
@Component({
  selector: 'pn-secure-layout',
  imports: [
    AlertsComponent,
    CdkScrollable,
    ChatSupportComponent,
    FabButtonComponent,
    HeaderComponent,
    HelpComponent,
    LoadFailureComponent,
    MenuComponent,
    MenuTabsComponent,
    MiniHedaerComponent,
    RouterOutlet,
    SiteRtlComponent,
    TranslatePipe,
    UserTasksToolbarComponent,
  ],
  templateUrl: './secure-layout.component.html',
  styleUrl: './secure-layout.component.scss',
  host: { '(keydown.escape)': 'closeMenu()' },
  providers: [AppRefresh, ShellState],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SecureLayoutComponent implements OnInit {
  protected readonly state = inject(ShellState);
  protected readonly isRtl = inject(TranslateService).isRtl;
  /** Until a page has drawn itself a placeholder stands there. */
  protected readonly isPageShown = signal(false);

  @ViewChild('content', { static: true }) private readonly content!: ElementRef<HTMLElement>;
  private readonly globals = inject(Globals);
  private readonly store = inject(Store);
  private readonly menu = inject(MenuService);
  private readonly phone = inject(MobileService, { optional: true });
  private readonly followUps = inject(SmartFollowUpDialogService);
  private readonly downloadApp = inject(DownloadAppService);
  private readonly appRate = inject(AppRateService);
  private readonly files = inject(FileAddressService);
  private readonly document = inject(DOCUMENT);
  private namedChurchId = '';
  private page = '';

  constructor() {
    inject(AppRefresh);
    installPageGlobals();
    this.nameChurch();
    this.globals.userSettingsChanged.pipe(takeUntilDestroyed()).subscribe(() => this.nameChurch());
    this.showLogo();
    this.menu.menuChangedAnnounced$.pipe(takeUntilDestroyed()).subscribe(() => this.showLogo());
    inject(DestroyRef).onDestroy(() => this.forgetChurch());
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event instanceof NavigationStart) this.state.showMenu.set(false);
        if (event instanceof NavigationEnd) this.showFromTop(event.urlAfterRedirects);
      });
  }

  ngOnInit(): void {
    fadeOutLoadingView();
    this.store.dispatch(FcmActions.register());
    this.store.dispatch(FcmActions.sendTokenToServer());
    this.store.dispatch(FbRealtimeDatabaseActions.initService());
    this.phone?.pushNotification.commonTopics();
    if (this.globals.CurrentMembersCount > PEOPLE_BEFORE_RATING) void this.phone?.openAppRate();
    this.followUps.checkSmartFollowUp();
    this.downloadApp.open();
    this.appRate.openRateExperienceApp();
    this.store.dispatch(updateSessionRecorderData({ extraProps: {} }));
  }

  protected skipTo(content: HTMLElement): void {
    focusOn(content);
  }

  /** The keyboard goes back to the button that had opened it. */
  protected closeMenu(): void {
    if (!this.state.isMenuOverPage()) return;
    this.state.closeMenuOverPage();
    this.document.querySelector<HTMLElement>('[navbar-toggler-in-header]')?.focus();
  }

  protected pageChanged(page: unknown): void {
    this.isPageShown.set(!(page instanceof EmptyPageComponent));
  }

  /** What only opens over the page, or notes something in its address, leaves it where it was. */
  private showFromTop(url: string): void {
    const [page] = url.split(/[?#(]/);
    if (page === this.page) return;
    this.content.nativeElement.scrollTop = 0;
    if (this.page) beginPage();
    this.page = page;
  }

  private showLogo(): void {
    const logo = this.menu.all?.CurrentServicePhotoPath;
    const hasLogo = logo && logo !== Paths.Unknown && logo !== Paths.ChurchDefaultPhoto;
    this.setIcon(hasLogo ? this.files.of(logo) : Paths.productIcon);
  }

  /** In the browser's tab; each page puts its own title there later. */
  private nameChurch(): void {
    const user = this.globals.currentUserSettingsVm;
    if (!user || user.CurrentChurchServiceId === this.namedChurchId) return;
    this.namedChurchId = user.CurrentChurchServiceId;
    this.document.title = `${user.CurrentChurchServiceName} - ${user.CurrentMemberFullName} | `;
  }

  private forgetChurch(): void {
    this.document.title = 'Verezezo';
    this.setIcon(Paths.productIcon);
  }

  private setIcon(address: string): void {
    this.document.querySelector('link[rel~="icon"]')?.setAttribute('href', address);
  }
}
