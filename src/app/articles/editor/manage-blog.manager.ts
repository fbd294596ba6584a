import { DestroyRef, ElementRef, inject, Injectable } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { EMPTY, map, type Observable, of, switchMap, tap } from 'rxjs';
import { isSame, withOwnChanges } from '@app/core/base/own-changes';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { FileSize } from '@app/core/constants/limits';
import { RequestFailure } from '@app/core/data/failures';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { ContentTitleService } from '@app/core/navigation/content-title.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { Validators } from '@app/shared/forms/validators';
import { ReplacedText } from '@app/shared/guards/replaced-text';
import { typedTextIsSaved } from '@app/shared/guards/typed-text';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { BlogService } from '../blog.service';
import { CategoriesService } from '../categories/categories.service';
import { blankPost, type CategoryDto, type PostDto, PostEditorMode, PostStatus, type PostVm } from '../post-records';

/** Loads, saves and deletes the article of the page. */
@Injectable()
export class ManageBlogManager {
  private readonly route = inject(ActivatedRoute);
  private readonly service = inject(BlogService);
  private readonly categories = inject(CategoriesService);
  private readonly titles = inject(ContentTitleService);
  private readonly texts = inject(TranslateService);
  private readonly previous = inject(PreviousRouteService);
  private readonly navigation = inject(PnNavigation);
  private readonly hub = inject(ModalCommunication);
  private readonly notifications = inject(NotificationsUtility);
  private readonly blank = blankPost();
  private opened?: PostDto;
  /** What was sent with a notification and got no answer, and the article of the form that it was made from. */
  private unanswered?: { post: PostDto; sent: PostDto };
  private readonly text = new ReplacedText();
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly requests = new ScreenRequests(inject(DestroyRef));
  readonly form = inject(NonNullableFormBuilder).group({
    Title: ['', Validators.requiredValidators],
    Body: ['', [...Validators.requiredValidators, Validators.maxContentSize(FileSize.fiveMB)]],
    ImageLibraryFile: [this.blank.ImageLibraryFile],
    Visibility: [this.blank.Visibility],
    CategoriesIds: [this.blank.CategoriesIds],
    IsCommentsAllowed: false,
    IsLikeAllowed: false,
  });
  readonly model = {
    mode: PostEditorMode.Add,
    blogId: '',
    /** None until the article has come. */
    post: undefined as PostVm | undefined,
    showSkeleton: false,
    publishedOn: null as Date | string | null,
    categories: [] as CategoryDto[],
  };

  get isPostHasData(): boolean {
    return !!this.model.post?.Model.Id;
  }

  /** A published article isn't turned back into a draft. */
  get isSaveAsDraftBtnVisible(): boolean {
    return this.model.mode !== PostEditorMode.Edit || this.model.post?.Model.Status !== PostStatus.Published;
  }

  get isPublishedOnVisible(): boolean {
    return this.routeMode === PostEditorMode.Edit && !this.isSaveAsDraftBtnVisible;
  }

  /** The article as the form has it. */
  get typed(): PostDto {
    const { post, publishedOn, mode } = this.model;
    const value = this.form.getRawValue();
    return {
      ...this.blank,
      ...value,
      Id: mode === PostEditorMode.Edit ? (post?.Model.Id ?? 0) : 0,
      Title: value.Title.trim(),
      Body: (value.Body ?? '').trim(),
      // A copy gets its own day.
      PublishedOn: publishedOn && mode !== PostEditorMode.Duplicate ? dayjs(publishedOn).format('YYYY-MM-DD') : null,
    };
  }

  private get routeMode(): PostEditorMode {
    return this.route.snapshot.data['mode'];
  }

  /** The page stays when a notification leads from one article to another. */
  start(): void {
    this.requests.listen(this.route.paramMap, (params) => {
      const blogId = params.get(QueryStrings.blogId) ?? '';
      Object.assign(this.model, { blogId, mode: this.routeMode, post: undefined, showSkeleton: !!blogId });
      this.changeTitlePage();
      if (blogId) this.getPostById();
    });
    this.getCategoriesList();
    this.requests.listen(this.hub.blogCategoriesChangedAnnounced$, () => this.getCategoriesList());
  }

  getPostById(): void {
    const { model } = this;
    const { blogId } = model;
    const loaded = (post?: PostVm | null) => {
      if (blogId !== model.blogId) return;
      model.showSkeleton = false;
      if (!post) return;
      // A late answer with new counts must not undo what was typed meanwhile.
      const isFirst = !model.post;
      if (isFirst) this.fill(post.Model);
      model.post = post;
      if (isFirst) this.opened = { ...this.typed, Status: post.Model.Status };
      this.changeTitlePage();
    };
    this.requests.load(this.service.get(blogId), loaded);
  }

  saveUpdatePost(Status: PostStatus, NotifyMembers = false): void {
    if (!this.form.valid || (this.isPublishedOnVisible && !this.model.publishedOn)) return;
    const post = { ...this.typed, Status, NotifyMembers };
    this.requests.save(post.Id ? this.update(post) : this.service.create(post), () => this.leaveSaved());
  }

  deletePost(): void {
    this.requests.confirmAndSave(
      { msgKey: 'blogPage.deletePostConfirmMsg' },
      () => this.service.delete(this.model.blogId),
      () => this.leaveSaved(),
    );
  }

  /** A page that was opened by its link or after signing in has the list behind it. */
  backToBlogPage(): void {
    const before = this.previous.getPreviousUrl();
    if (this.previous.isBackEnabled && before && !before.includes('Account/Login')) this.previous.goBack();
    else void this.navigation.navigateByUrl(Actions.Blog.pageUrl);
  }

  /** What may have arrived without an answer is sent again as it was: anything else would notify everybody once more. */
  private update(post: PostDto): Observable<JsonActionResult> {
    const { unanswered } = this;
    const toSend = unanswered && isSame(unanswered.post, post) ? of(unanswered.sent) : this.withNewest(post);
    const send = (sent: PostDto) => {
      const keep = (failure: unknown) => {
        if (post.NotifyMembers && failure instanceof RequestFailure && failure.mayBeDone) this.unanswered = { post, sent };
      };
      this.unanswered = undefined;
      return this.service.update(sent).pipe(tap({ error: keep }));
    };
    return toSend.pipe(switchMap(send));
  }

  /** None for a draft that somebody has published meanwhile: half a sentence would be public. */
  private withNewest(post: PostDto): Observable<PostDto> {
    const opened = this.opened!;
    const stored = this.service.get(this.model.blogId).pipe(
      switchMap((page) => {
        const article = page?.Model ?? post;
        if (post.Status !== PostStatus.Draft || article.Status !== PostStatus.Published) return of(article);
        this.notifications.showMessage(this.texts.instant('blogPage.publishedMeanwhile'), 'error');
        return EMPTY;
      }),
    );
    return this.text
      .newest(stored, ({ Body }) => Body, opened.Body, post.Body)
      .pipe(map((newest) => withOwnChanges(opened, post, newest)));
  }

  private leaveSaved(): void {
    typedTextIsSaved(this.page);
    this.backToBlogPage();
  }

  private fill(post: PostDto): void {
    this.form.patchValue(post);
    this.model.publishedOn = post.PublishedOn;
  }

  private getCategoriesList(): void {
    this.requests.load(this.categories.list(), (categories) => (this.model.categories = categories ?? []));
  }

  private changeTitlePage(): void {
    const isNew = this.routeMode === PostEditorMode.Add || this.routeMode === PostEditorMode.Duplicate;
    const headerText = isNew
      ? this.texts.instant('blogPage.createPost')
      : this.model.post?.Model.Title || this.texts.instant('blogPage.blog');
    this.titles.changeTitle({ headerText, isFirstLoad: false, internalId: '' });
  }
}
