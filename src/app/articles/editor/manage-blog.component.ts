import { ChangeDetectionStrategy, Component, effect, ElementRef, inject, OnInit, TemplateRef, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { QueryStrings } from '@app/core/constants/addresses';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ImageUploaderComponent } from '@app/shared/custom-fields/files/image-uploader.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { EditorComponent } from '@app/shared/editor/editor.component';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { mayLeaveTypedText } from '@app/shared/guards/typed-text';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ContentHeightDirective } from '@app/shared/layout/content-height.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { canPrint } from '@app/shared/print/can-print';
import { PrintPdfService } from '@app/shared/print/print-pdf.service';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import { choicesOf, VISIBILITIES } from '../post-labels';
import { PostEditorMode, PostStatus, PostVisibility, type PostVm } from '../post-records';
import { isCommentBtnDisabled } from '../view/like-comment.component';
import { NotAvailablePostComponent } from '../view/not-available-post.component';
import { ViewPostComponent } from '../view/view-post.component';
import { ManageBlogManager } from './manage-blog.manager';
import { SharePostComponent } from './share-post.component';

const PRINT_STYLE = `
  @page { margin: 15mm; }
  @media screen { body { padding: 20px; } }
  .cover { text-align: center; }
  img { max-width: 100%; height: auto !important; }
  p, li, h1, h2, h3, h4 { unicode-bidi: plaintext; }
  table { max-width: 100%; border-collapse: collapse; }
  :is(col, td, th):not([style*='%']) { width: auto !important; }
  td, th { padding: 4px 8px; border: 1px solid #bbb; text-align: start; }`;
const MARGIN_BELOW_EDITOR = 30;
const LEAST_EDITOR_HEIGHT = 360;
/** What a reader does to scroll by hand. */
const OWN_MOVES = ['wheel', 'pointerdown', 'keydown'];

/** One article: to read, to write, to change or to copy. */
@Component({
  selector: 'pn-manage-blog',
  imports: [
    ContentHeightDirective,
    EditorComponent,
    FieldLabelComponent,
    MultiSelectComponent,
    SelectComponent,
    DatePickerComponent,
    IconComponent,
    ImageUploaderComponent,
    MatInputModule,
    MatMenuModule,
    MobileActionDirective,
    ModalTemplateComponent,
    NotAvailablePostComponent,
    ReactiveFormsModule,
    SharePostComponent,
    SkeletonComponent,
    SlideToggleComponent,
    TranslatePipe,
    ViewPostComponent,
  ],
  templateUrl: './manage-blog.component.html',
  styleUrl: './manage-blog.component.scss',
  providers: [ManageBlogManager, { provide: isCommentBtnDisabled, useValue: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageBlogComponent extends BaseComponent implements OnInit, GuardedPage {
  private readonly texts = inject(TranslateService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly printer = inject(PrintPdfService);
  private readonly view = viewChild<ViewPostComponent>('view');
  private readonly viewElement = viewChild('view', { read: ElementRef<HTMLElement> });
  protected readonly banner = viewChild(ImageUploaderComponent);
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly manager = inject(ManageBlogManager);
  protected readonly model = this.manager.model;
  protected readonly rights = inject(PermissionService).holders;
  protected readonly Mode = PostEditorMode;
  protected readonly PostStatus = PostStatus;
  protected readonly canDownload = !inject(Globals).memberAccess && canPrint;
  protected readonly visibilityList = choicesOf(VISIBILITIES, (key) => this.texts.instant(key));
  protected readonly imageUploaderOptions = { uploadUrl: '/Core/Post/UploadPostImage', addImgTextKey: 'blogPage.coverImg' };
  protected readonly maxPublishedDate = new Date();
  protected previewed?: PostVm;

  constructor() {
    super();
    if (inject(ActivatedRoute).snapshot.queryParamMap.get(QueryStrings.scrollToBottom)) this.scrollToCommentSection();
  }

  canDeactivate(): Observable<boolean> {
    const comment = this.view()?.comments()?.changes;
    return comment?.exist ? comment.canDeactivate() : mayLeaveTypedText(this.page);
  }

  /** The form follows the right of its mode. */
  protected get mayWrite(): boolean {
    const { mode } = this.model;
    if (mode === PostEditorMode.view || (mode !== PostEditorMode.Add && !this.manager.isPostHasData)) return false;
    return mode === PostEditorMode.Edit ? this.rights.posts.edit : this.rights.posts.add;
  }

  protected get canPreview(): boolean {
    const { Title, Body, ImageLibraryFile } = this.manager.form.value;
    return !!(Title || Body || ImageLibraryFile?.Path);
  }

  protected get canShareArticle(): boolean {
    const post = this.model.post?.Model;
    return post?.Status === PostStatus.Published && post.Visibility === PostVisibility.Guests;
  }

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.manager.start();
  }

  protected editorHeight(free = 0): number {
    return Math.max(free - MARGIN_BELOW_EDITOR, LEAST_EDITOR_HEIGHT);
  }

  protected save(status: PostStatus, notify = false): void {
    this.page.querySelector('form')!.requestSubmit();
    this.manager.saveUpdatePost(status, notify);
  }

  protected preview(template: TemplateRef<unknown>): void {
    this.previewed = { Model: this.manager.typed, LikedCount: 0, CommentCount: 0, IsCurrentUserLiked: false, CreationDate: null };
    this.dialogs.openDialog(template, null, 'md');
  }

  protected download(): void {
    this.printer.print(this.model.post!.Model.Title, this.view()!.markup, PRINT_STYLE);
  }

  protected manageCategories(): void {
    const loading = import('../categories/categories-list.component').then((file) => file.CategoriesListComponent);
    void this.dialogs.openWhenLoaded(loading, null, 'md');
  }

  /** Pictures and comments come after the text, so the end is kept in view until the reader takes over. */
  private scrollToCommentSection(): void {
    effect((onCleanup) => {
      const view: HTMLElement | undefined = this.viewElement()?.nativeElement;
      if (!view) return;
      const growth = new ResizeObserver(() => view.scrollIntoView({ behavior: 'smooth', block: 'end' }));
      const following = new AbortController();
      following.signal.addEventListener('abort', () => growth.disconnect());
      for (const move of OWN_MOVES) addEventListener(move, () => following.abort(), { signal: following.signal, passive: true });
      growth.observe(view);
      onCleanup(() => following.abort());
    });
  }
}
