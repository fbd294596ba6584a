import '@app/shared/dialogs/overlay-settings';
import '@app/shared/forms/field-settings';
import { CdkVirtualScrollViewport, ScrollingModule } from '@angular/cdk/scrolling';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  OnInit,
  output,
  viewChild,
  viewChildren,
} from '@angular/core';
import { FormControl, FormGroup, FormGroupDirective, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Validators } from '@app/shared/forms/validators';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { type EntryForm, EntryRowsComponent } from '@app/shared/requests/entry-rows.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { VirtualScrollService } from '@app/shared/virtual-scroll/virtual-scroll.service';
import { BlogService } from '../blog.service';
import { LONGEST_COMMENT, type PostCommentVm } from '../post-records';
import { CommentComponent } from './comment.component';

const PAGE_SIZE = 5;
const HEIGHT_PER_COMMENT = 146;
const GREATEST_HEIGHT = 245;

/**
 * An article's comments, fetched as they come into view, and the form for a new one. Those that were drawn stay: they
 * differ in height, and taking long ones away above would make the list jump over others.
 */
@Component({
  selector: 'pn-post-comments',
  imports: [
    CommentComponent,
    EntryRowsComponent,
    MatInputModule,
    ReactiveFormsModule,
    ScrollingModule,
    SkeletonComponent,
    TranslatePipe,
  ],
  template: `@if (height) {
      <cdk-virtual-scroll-viewport
        class="mb-3"
        appendOnly
        itemSize="110"
        minBufferPx="600"
        maxBufferPx="1200"
        tabindex="0"
        role="region"
        [attr.aria-label]="'blogPage.comments' | translate"
        [style.height.px]="height"
      >
        <div *cdkVirtualFor="let comment of list.dataSource; trackBy: idOf; templateCacheSize: 0" class="pb-2">
          @if (comment) {
            <pn-comment [postCommentVm]="comment" (refreshCount)="refresh()" (editModeChanged)="closeEditors($event)" />
          } @else {
            <pn-skeleton [hideAvatar]="true" [length]="1" />
          }
        </div>
      </cdk-virtual-scroll-viewport>
    }
    <form #written class="text-end" [formGroup]="form" (ngSubmit)="addComment()">
      <mat-form-field class="w-100">
        <textarea
          matInput
          formControlName="Comment"
          rows="3"
          [maxlength]="maxLength"
          [placeholder]="'blogPage.typeYourCommentHere' | translate"
          [attr.aria-label]="'blogPage.typeYourCommentHere' | translate"
        ></textarea>
        @if (form.value.Comment && form.enabled) {
          <mat-hint align="end" dir="ltr">{{ form.value.Comment.trim().length }} / {{ maxLength }}</mat-hint>
        }
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
      <button type="submit" class="btn btn-primary" [disabled]="isEditing()">
        {{ 'blogPage.addComment' | translate }}
      </button>
      <pn-entry-rows [form]="next" />
    </form>`,
  styles: `
    :host {
      display: block;
    }
    // A comment wraps instead of widening the list.
    cdk-virtual-scroll-viewport ::ng-deep .cdk-virtual-scroll-content-wrapper {
      inline-size: 100%;
    }
  `,
  providers: [VirtualScrollService],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PostCommentsComponent implements OnInit {
  readonly scrambledId = input.required<string>();
  /** A comment was added, changed or deleted. */
  readonly changed = output();

  protected readonly maxLength = LONGEST_COMMENT;
  protected readonly form = new FormGroup({ Comment: new FormControl('', Validators.requiredValidators) });
  protected readonly list = inject<VirtualScrollService<PostCommentVm>>(VirtualScrollService);
  /** When the list comes anew, a comment that is being corrected stays as it is. */
  protected readonly idOf = (_place: number, comment?: PostCommentVm) => comment?.CommentId;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly directive = viewChild.required(FormGroupDirective);
  private readonly written = viewChild.required<ElementRef<HTMLElement>>('written');
  protected readonly next: EntryForm<string> = {
    isBegun: () => !!this.form.value.Comment,
    show: (Comment) => this.directive().resetForm({ Comment }),
  };
  private readonly rows = viewChild<EntryRowsComponent<string>>(EntryRowsComponent);
  readonly changes = new UnsavedChanges(() => this.rows()?.isUnsaved || this.form.value.Comment?.trim() || '');
  private readonly comments = viewChildren(CommentComponent);
  private readonly viewport = viewChild(CdkVirtualScrollViewport);
  protected readonly isEditing = computed(() => this.comments().some((comment) => comment.isEditMode()));
  private readonly service = inject(BlogService);
  private isOutdated = false;

  constructor() {
    effect(() => (this.isEditing() ? this.form.disable() : this.form.enable()));
  }

  protected get height(): number {
    // "Save" stands below the text on a phone.
    return this.isEditing() ? GREATEST_HEIGHT : Math.min(this.list.items.length * HEIGHT_PER_COMMENT, GREATEST_HEIGHT);
  }

  ngOnInit(): void {
    const PostScrambledId = this.scrambledId();
    this.list.initDataSource(
      PAGE_SIZE,
      (page, showLoading) => this.service.getPostComments({ ...page, PostScrambledId }, showLoading),
      `lst_article_comments_${PostScrambledId}`,
    );
  }

  protected addComment(): void {
    if (this.rows()?.isFormEmptied) return this.directive().resetForm();
    if (!this.form.valid) return;
    const Comment = this.form.value.Comment!.trim();
    this.rows()?.add({
      name: Comment,
      entry: Comment,
      send: (options) => this.service.addComment({ Comment, PostScrambledId: this.scrambledId() }, options),
      accepted: () => {
        if (!this.isEditing()) this.viewport()?.scrollToIndex(0);
        this.refresh();
      },
    });
  }

  /** A list that comes anew may take away the comment that somebody is correcting, so it waits for them. */
  protected refresh(): void {
    this.isOutdated = this.isEditing();
    if (this.isOutdated) return;
    this.list.refreshDataSource();
    this.changed.emit();
  }

  protected closeEditors(isOver: boolean): void {
    for (const comment of this.comments()) comment.isEditMode.set(false);
    if (isOver && this.isOutdated) this.refresh();
  }
}
