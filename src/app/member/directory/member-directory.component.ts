import { CdkVirtualScrollViewport, ScrollingModule } from '@angular/cdk/scrolling';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { MemberFields } from '@app/core/constants/fields';
import { speak } from '@app/core/heard/spoken';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { nextRender } from '@app/core/utilities/next-render';
import { ContentHeightDirective } from '@app/shared/layout/content-height.directive';
import { PendingApprovalAlertComponent } from '@app/shared/messages/pending-approval-alert.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { SegmentComponent } from '@app/shared/segment/segment.component';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import { DirectoryIndex } from './directory-index';
import { MemberDirectoryService } from './member-directory.service';
import { MemberDirectoryCardComponent } from './member-directory-card.component';

enum MemberDirectoryTab {
  individuals = 1,
  families = 2,
}

/** As the styles lay them out. */
const cardsInRow = () => (innerWidth >= 992 ? 3 : innerWidth >= 768 ? 2 : 1);

/** The church's members, one by one or as families. It stays alive behind a profile, and so keeps its search and its place. */
@Component({
  imports: [
    ContentHeightDirective,
    MemberDirectoryCardComponent,
    NoDataResultComponent,
    PendingApprovalAlertComponent,
    PortionsDirective,
    RouterOutlet,
    ScrollingModule,
    SearchComponent,
    SegmentComponent,
    TranslatePipe,
  ],
  templateUrl: './member-directory.component.html',
  styleUrl: './member-directory.component.scss',
  host: { '(window:resize)': 'resized()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberDirectoryComponent extends BaseComponent {
  private readonly service = inject(MemberDirectoryService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly locale = inject(DOCUMENT).documentElement.lang || undefined;
  private readonly rights = inject(MemberSecurityService);
  private readonly injector = inject(Injector);
  private readonly texts = inject(TranslateService);
  private readonly viewport = viewChild(CdkVirtualScrollViewport);
  private readonly perRow = signal(cardsInRow());

  protected readonly tabs = [
    { value: MemberDirectoryTab.families, title: 'newPeopleRatePage.families' },
    { value: MemberDirectoryTab.individuals, title: 'common.individuals' },
  ];
  protected readonly directory = signal<DirectoryIndex | null>(null);
  protected readonly searchText = signal('');
  protected readonly activeTab = signal(MemberDirectoryTab.individuals);
  protected readonly isFamilyView = computed(() => this.activeTab() === MemberDirectoryTab.families);
  protected readonly isProfileOpen = signal(!!inject(ActivatedRoute).snapshot.firstChild);

  protected firstRow = 0;

  /** Families, or the rows of individuals. */
  protected readonly blocks = computed(() => {
    const directory = this.directory();
    if (!directory) return [];
    return this.isFamilyView()
      ? directory.families(this.searchText())
      : this.convertlistToMatrix(directory.individuals(this.searchText()), this.perRow());
  });

  constructor() {
    super();
    if (!this.isProfileOpen()) this.loadData();
  }

  protected get canSeeFamilies(): boolean {
    return this.rights.isMemberFieldEnabled(MemberFields.FamilyMember);
  }

  protected search(text: string): void {
    this.searchText.set(text);
    const value = this.blocks().flat().length;
    // Nobody found is told by the page itself.
    if (value) speak(this.texts.instant('common.labelled', { label: this.texts.instant('common.search'), value }));
  }

  protected onDeactivateChild(): void {
    this.isProfileOpen.set(false);
    if (this.directory()) void this.backToRow(this.firstRow);
    else this.loadData();
  }

  protected resized(): void {
    this.perRow.set(cardsInRow());
  }

  /** The list is drawn first, and learns its length only then. */
  private async backToRow(row: number): Promise<void> {
    await nextRender(this.injector);
    await nextRender(this.injector);
    this.viewport()?.scrollToIndex(row);
  }

  private loadData(): void {
    this.requests.load(this.service.getMemberDirectoryEntries(''), (members) =>
      this.directory.set(new DirectoryIndex(members ?? [], this.locale)),
    );
  }
}
