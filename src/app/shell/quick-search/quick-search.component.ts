import {
  ApplicationRef,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DoCheck,
  DOCUMENT,
  ElementRef,
  inject,
  ViewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { ScreenWidth } from '@app/core/constants/limits';
import { NativeApi } from '@app/core/native/native-api';
import { PermissionService } from '@app/core/permissions/permission.service';
import { environment } from '@app/core/settings/environment';
import { WINDOW } from '@app/core/settings/window';
import { Globals } from '@app/core/state/globals';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { LayerDirective } from '@app/shared/directives/layer.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { MobileActionService } from '@app/shared/mobile-action/mobile-action.service';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PnHighlightPipe } from '@app/shared/pipes';
import { QuickSearchManager } from './quick-search.manager';
import { QuickSearchResult, QuickSearchService } from './quick-search.service';

/** On the document while the page's own search box is spared. */
const SEARCH_IN_HEADER = 'pn-search-in-header';

/** The search box of the header: it finds a person or, on phones, drives the search box of the page. */
@Component({
  selector: 'quick-search',
  imports: [
    IconComponent,
    LayerDirective,
    MatAutocompleteModule,
    MobileActionDirective,
    NoDataResultComponent,
    PnHighlightPipe,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './quick-search.component.html',
  styleUrl: './quick-search.component.scss',
  providers: [QuickSearchService],
  host: { '[class.expanded]': 'isOpen' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class QuickSearchComponent extends BaseComponent implements DoCheck {
  readonly model = this.initModel();
  protected readonly permission = inject(PermissionService).holders;
  private readonly service = inject(QuickSearchService);
  private readonly manager = new QuickSearchManager(this, this.service);
  private readonly globals = inject(Globals);
  private readonly modal = inject(PnModalService);
  private readonly scanner = inject(NativeApi, { optional: true })?.barcodeScanner;
  private readonly window = inject(WINDOW);
  private readonly app = inject(ApplicationRef);
  private readonly marks = inject(DOCUMENT).body.classList;
  @ViewChild('box') private readonly box?: ElementRef<HTMLInputElement>;

  constructor() {
    super();
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener('keydown', (event) => this.heed(event), true);
    const search = this.manager.subscribeOnQuickSearch();
    inject(DestroyRef).onDestroy(() => {
      search.unsubscribe();
      // The page must not stay filtered by a text that shows nowhere.
      if (this.isCustomSearchInPage && this.searchText) this.service.fireKeyUp('');
      this.marks.remove(SEARCH_IN_HEADER);
    });
    inject(MobileActionService)
      .inputMobileSearch.pipe(takeUntilDestroyed())
      .subscribe((pageSearch) => {
        if (!pageSearch) this.expandSearch(false);
        else if (this.isCustomSearchInPage) this.model.quickSearchFilter.inputSearch = pageSearch.text;
        void this.offerScan(!!pageSearch?.isSupportQR);
      });
  }

  /** A phone that is turned changes the way to search. */
  ngDoCheck(): void {
    this.marks.toggle(SEARCH_IN_HEADER, this.isCustomSearchInPage);
  }

  initModel() {
    return {
      quickSearchFilter: { inputSearch: '' },
      autocompleteList: [] as QuickSearchResult[],
      showLoadingIcon: false,
      /** The list belongs to what is typed, so it may also say that there is nobody. */
      isQuickSearhListloaded: false,
      isQuickSearchExpanded: false,
      showNativeQRScan: false,
      showWebQRScan: false,
    };
  }

  get searchText(): string {
    return this.model.quickSearchFilter.inputSearch.trim();
  }

  get isCustomSearchInPage(): boolean {
    return this.service.isCustomSearchInPage;
  }

  /** A phone has only the page's search; a member may search nowhere else on a computer either. */
  get isShown(): boolean {
    return this.isCustomSearchInPage ? !!this.service.pageSearch : !this.globals.loggedInMemberAccess;
  }

  /** On phones. A page that comes back filtered shows by what, without a step of its own for Back. */
  protected get isOpen(): boolean {
    return this.model.isQuickSearchExpanded || (this.isCustomSearchInPage && !!this.searchText);
  }

  get placeholder(): string {
    return (this.isCustomSearchInPage && this.service.pageSearch?.placeholder) || 'quickSearch.searchTxt';
  }

  /** Below this width the list holds people only. */
  protected get hasRoom(): boolean {
    return this.window.innerWidth >= ScreenWidth.desktopView;
  }

  quickSearch(text: string): void {
    this.model.quickSearchFilter.inputSearch = text;
    this.model.isQuickSearhListloaded &&= !!this.searchText;
    this.manager.quickSearch();
  }

  /** None stands for the row that adds a person. */
  choose(person: QuickSearchResult | null): void {
    if (person) this.openMemberInModal(person.Link);
    else this.addNewPerson();
  }

  openMemberInModal(link: string): void {
    this.modal.openModal(link);
    this.clearResult();
  }

  addNewPerson(): void {
    this.modal.openModal(Actions.Core.Member.newMember);
    this.clearResult();
  }

  clearTextSearch(): void {
    this.clearResult();
    this.box?.nativeElement.focus();
  }

  readQRCode(isWeb: boolean): void {
    this.service.pageSearch?.fireReadQR(isWeb);
  }

  expandSearch(isExpanded: boolean): void {
    this.model.isQuickSearchExpanded = isExpanded;
    if (!isExpanded) return this.clearResult();
    // Within the press: later, an iPhone opens no keyboard, and Safari's timers come before the box is shown.
    this.app.tick();
    this.box?.nativeElement.focus();
  }

  protected readonly noText = (): string => '';

  /** Hears Enter before the list does, which would take a person that it still shows for the text before. */
  private heed(event: KeyboardEvent): void {
    const isInBox = event.key === 'Enter' && event.target === this.box?.nativeElement;
    if (!isInBox || this.isCustomSearchInPage || !this.searchText || this.manager.isListCurrent) return;
    event.stopPropagation();
    this.manager.openFirstWhenFound();
  }

  private clearResult(): void {
    this.model.autocompleteList = [];
    this.quickSearch('');
  }

  private async offerScan(isSupported: boolean): Promise<void> {
    this.model.showWebQRScan = isSupported && !environment.isNative;
    this.model.showNativeQRScan = isSupported && environment.isNative && !!(await this.scanner?.showQRScan());
  }
}
