import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { mayLeaveTypedText } from '@app/shared/guards/typed-text';
import { PnDateTimePipe } from '@app/shared/pipes/date.pipes';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { BlogService } from '../blog.service';
import { LONGEST_COMMENT, type PostCommentVm } from '../post-records';

/** Its author may change and delete it; who may edit articles may only delete it. */
@Component({
  selector: 'pn-comment',
  imports: [FormsModule, MatInputModule, PnDateTimePipe, TranslatePipe],
  templateUrl: './comment.component.html',
  styleUrl: './comment.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CommentComponent {
  readonly postCommentVm = input.required<PostCommentVm>();
  readonly refreshCount = output();
  /** False when editing begins, true when it ends. */
  readonly editModeChanged = output<boolean>();
  readonly isEditMode = signal(false);

  protected text = '';
  protected readonly maxLength = LONGEST_COMMENT;
  protected readonly rights = inject(PermissionService).holders.posts;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(BlogService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Another comment that is being corrected is closed by this. */
  protected edit(): void {
    this.requests.listen(mayLeaveTypedText(this.element.closest('[role=region]')!), (leaves) => {
      if (!leaves) return;
      this.editModeChanged.emit(false);
      this.text = this.postCommentVm().Comment;
      this.isEditMode.set(true);
    });
  }

  protected save(): void {
    const { CommentId, IsCurrentUserComment } = this.postCommentVm();
    if (IsCurrentUserComment)
      this.requests.save(this.service.editComment({ CommentId, Comment: this.text }), () => this.changed());
  }

  protected delete(): void {
    this.requests.confirmAndSave(
      { msgKey: 'blogPage.deleteCommentConfirmMsg' },
      () => this.service.deleteComment(this.postCommentVm().CommentId),
      () => this.changed(),
    );
  }

  private changed(): void {
    this.refreshCount.emit();
    this.editModeChanged.emit(true);
  }
}
