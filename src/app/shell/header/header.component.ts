import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, ElementRef, inject, Input, OnInit, ViewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { NavigationCancel, NavigationCancellationCode, NavigationError, NavigationStart, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { MenuService } from '@app/core/menu/menu.service';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { PermissionDirective } from '@app/core/permissions/permission.directive';
import { Globals } from '@app/core/state/globals';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { MobileFilterMenuComponent } from '@app/shared/filter-menu/mobile-filter-menu.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionsViewComponent } from '@app/shared/mobile-action/mobile-actions-view.component';
import { ShellState } from '../layout/shell-state';
import { QuickSearchComponent } from '../quick-search/quick-search.component';
import { ContentTitleComponent } from './content-title.component';

/** A navigation that the header has seen. */
interface PageVisit {
  url: string;
  /** The page is a starting point: from here there is no way back to offer. */
  fromMenu: boolean;
  navigationId: number;
}

/** The bar over every signed-in page: the way back or the menu, the title, the search and, on phones, the page's actions. */
@Component({
  selector: 'pn-header',
  imports: [
    ContentTitleComponent,
    IconComponent,
    MatIconButton,
    MobileActionsViewComponent,
    MobileFilterMenuComponent,
    PermissionDirective,
    QuickSearchComponent,
    TranslatePipe,
  ],
  templateUrl: './header.component.html',
  styleUrl: './header.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class HeaderComponent implements OnInit {
  /** Neither search nor page actions. */
  @Input() hideActions = false;
  /** Stands in for the page's title on phones. */
  @Input() customTitle = '';

  protected readonly globals = inject(Globals);
  protected readonly state = inject(ShellState);
  protected isBackBtnVisible = false;

  @ViewChild('back', { static: true, read: ElementRef }) private readonly backButton!: ElementRef<HTMLElement>;
  private readonly location = inject(LocationUtility);
  private readonly url = inject(UrlUtility);
  private readonly history = inject(Location);
  private readonly previousRoute = inject(PreviousRouteService);
  private readonly visits: PageVisit[] = [];
  private wasBackBtnVisible = false;

  constructor() {
    this.visits.push({ url: this.location.currentUrl, fromMenu: true, navigationId: navigationIdOf(this.history.getState()) });
    const place = () => `${this.globals.currentUserSettingsVm?.CurrentChurchServiceId} ${this.globals.memberAccess}`;
    let shown = place();
    inject(MenuService)
      .menuChangedAnnounced$.pipe(takeUntilDestroyed())
      .subscribe(() => {
        // The menu also comes anew after a short loss of connection.
        if (shown !== place()) this.isBackBtnVisible = false;
        shown = place();
      });
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event instanceof NavigationStart) this.follow(event);
        const isRefused = event instanceof NavigationCancel && event.code === NavigationCancellationCode.GuardRejected;
        if (isRefused || event instanceof NavigationError) this.stay();
      });
  }

  /** What lies under a dialog that was open from the start is a starting point too. */
  ngOnInit(): void {
    this.fromMenu = this.url.isUrlContainsModalOutlet(this.location.currentUrl);
  }

  backBtnClk(): void {
    this.history.back();
  }

  /** Others set the mark on the element before a navigation that the menu starts. */
  private get fromMenu(): boolean {
    return this.backButton.nativeElement.getAttribute('frommenu') === 'true';
  }

  private set fromMenu(isFromMenu: boolean) {
    this.backButton.nativeElement.setAttribute('frommenu', String(isFromMenu));
  }

  /** As over typed text that would have been lost. */
  private stay(): void {
    // The first page's own navigation began before the header was there.
    if (this.visits.length > 1) this.visits.pop();
    this.isBackBtnVisible = this.wasBackBtnVisible;
  }

  private follow({ url, id, navigationTrigger, restoredState }: NavigationStart): void {
    this.wasBackBtnVisible = this.isBackBtnVisible;
    let fromMenu = this.fromMenu || this.url.isUrlContainsModalOutlet(this.previousRoute.getPreviousUrl());
    if (!this.url.isUrlContainsModalOutlet(url)) {
      if (navigationTrigger === 'popstate')
        fromMenu = !!this.visits.find(({ navigationId }) => navigationId === restoredState?.navigationId)?.fromMenu;
      // A page that only notes in its address what it shows is still the same page.
      else if (pathOf(url) === pathOf(this.visits.at(-1)!.url)) fromMenu ||= this.visits.at(-1)!.fromMenu;
      this.isBackBtnVisible = !fromMenu && !url.includes('NotAuthorized');
      this.fromMenu = url === '/EmptyPage';
    }
    this.visits.push({ url, fromMenu, navigationId: id });
  }
}

const pathOf = (url: string) => url.split('?')[0];

function navigationIdOf(state: unknown): number {
  return (state as { navigationId?: number } | null)?.navigationId ?? 0;
}
