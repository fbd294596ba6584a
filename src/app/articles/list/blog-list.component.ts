import '@app/shared/dialogs/overlay-settings';
import '@app/shared/forms/field-settings';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Observable, Subscription } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { ContentTitleService } from '@app/core/navigation/content-title.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { WindowWidth } from '@app/core/window/window-width';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { FirstEntryComponent } from '@app/shared/floating-action/first-entry.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ReportFilterComponent } from '@app/shared/report-page/report-filter.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import type { GridDataSource } from '@app/shared/table/table-records';
import { BlogService } from '../blog.service';
import { CategoriesService } from '../categories/categories.service';
import { choicesOf, STATUSES } from '../post-labels';
import type { CategoryDto, PostListItemVm } from '../post-records';
import { PostCardComponent } from './post-card.component';
import { filterFromQuery, queryOf } from './posts-filter';

type PostList = GridDataSource<PostListItemVm> | null;

/** The church's articles as cards, for staff, members and the public. */
@Component({
  selector: 'pn-blog-list',
  imports: [
    DateRangeComponent,
    FabBtnDirective,
    FieldLabelComponent,
    MultiSelectComponent,
    SelectComponent,
    FormsModule,
    IconComponent,
    FirstEntryComponent,
    NoDataResultComponent,
    PostCardComponent,
    ReportFilterComponent,
    SearchComponent,
    TranslatePipe,
  ],
  templateUrl: './blog-list.component.html',
  styleUrl: './blog-list.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BlogListComponent extends BaseComponent implements OnInit {
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly texts = inject(TranslateService);
  private readonly titles = inject(ContentTitleService);
  private readonly service = inject(BlogService);
  private readonly categories = inject(CategoriesService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly router = inject(PnNavigation);
  private readonly width = inject(WindowWidth);
  private loading?: Subscription;

  protected readonly isPublic = !!this.route.data['isPublic'];
  protected readonly isMember = inject(Globals).memberAccess;
  protected readonly rights = inject(PermissionService).holders.posts;
  protected readonly statuses = choicesOf(STATUSES, (key) => this.texts.instant(key));
  protected readonly model = {
    /** What the fields hold; it counts once it is applied. */
    filter: filterFromQuery(this.route.queryParamMap, this.isMember),
    posts: null as PostList,
    categories: [] as CategoryDto[],
  };
  private applied = { ...this.model.filter };

  protected get hasMore(): boolean {
    const { posts } = this.model;
    return !this.isPublic && !!posts && (posts.Data?.length ?? 0) < posts.Total;
  }

  /** A narrow screen has no Filter button beside its search box. */
  protected get searchesAtOnce(): boolean {
    return this.width.isNarrowFor('filter');
  }

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    const item = this.router.getMenuItem(`/${Actions.Blog.pageUrl}`);
    this.titles.changeTitle({
      headerText: item?.Text ?? this.texts.instant('blogPage.blog'),
      isFirstLoad: false,
      internalId: item?.HelpIconTag ?? '',
    });
    if (this.isPublic)
      return this.show(this.service.getPublicListPosts(this.route.queryParamMap.get(QueryStrings.churchId) ?? ''));
    this.show(this.service.getAll(this.applied));
    this.requests.load(this.categories.list(true), (categories) => (this.model.categories = categories ?? []));
  }

  protected add(): void {
    void this.router.navigateByUrl(Actions.Blog.addBlogUrl);
  }

  protected search(text: string): void {
    this.model.filter.SearchText = text;
    if (this.searchesAtOnce) this.applyFilter();
  }

  protected applyFilter(): void {
    this.applied = { ...this.model.filter };
    void this.router.updateUrl({ queryParams: queryOf(this.applied, this.isMember) });
    this.show(this.service.getAll(this.applied));
  }

  /** After a deletion the later rows have moved up and the pages no longer fit, so all is asked for anew. */
  protected seeMore(): void {
    const shown = this.model.posts!.Data ?? [];
    const { PageSize } = this.applied;
    const next = shown.length % PageSize ? { PageSize: shown.length + PageSize } : { Page: shown.length / PageSize + 1 };
    this.show(this.service.getAll({ ...this.applied, ...next }), shown);
  }

  protected delete({ ScrambledId }: PostListItemVm): void {
    this.requests.confirmAndSave(
      { msgKey: 'blogPage.deletePostConfirmMsg' },
      () => this.service.delete(ScrambledId),
      () => {
        const posts = this.model.posts!;
        posts.Data = (posts.Data ?? []).filter((post) => post.ScrambledId !== ScrambledId);
        posts.Total--;
      },
    );
  }

  private show(request: Observable<PostList>, before: PostListItemVm[] = []): void {
    this.loading?.unsubscribe();
    this.loading = this.requests.load(request, (posts) => {
      if (!posts) return;
      const known = new Set(before.map((post) => post.ScrambledId));
      this.model.posts = { ...posts, Data: [...before, ...(posts.Data ?? []).filter((post) => !known.has(post.ScrambledId))] };
    });
  }
}
