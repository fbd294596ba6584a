import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, InjectionToken, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { BlogService } from '../blog.service';
import type { PostDto, PostReactions } from '../post-records';
import { shortCount } from './short-count';

export const isCommentBtnDisabled = new InjectionToken<boolean>('isCommentBtnDisabled', { factory: () => false });

/** An article's likes and comments in numbers. A like changes the record that it was given. */
@Component({
  selector: 'pn-like-comment',
  imports: [IconComponent, TranslatePipe],
  template: `@let counts = post();
    @if (allows().IsLikeAllowed) {
      <button
        type="button"
        class="btn btn-link"
        [attr.aria-pressed]="counts.IsCurrentUserLiked"
        [disabled]="requests.isSaving"
        (click)="toggleLike()"
      >
        <span class="visually-hidden">{{ 'blogPage.like' | translate }}</span>
        @if (requests.isSaving) {
          <pn-icon icon="spinner" [spin]="true" />
        } @else {
          <pn-icon [icon]="['thumbs-up', counts.IsCurrentUserLiked ? 's' : 'l']" />{{ shortCount(counts.LikedCount) }}
        }
      </button>
    }
    @if (allows().IsCommentsAllowed) {
      <button
        type="button"
        class="btn btn-link"
        [disabled]="isCommentBtnDisabled"
        (click)="navigation.navigateByUrl(commentsUrl())"
      >
        <span class="visually-hidden">{{ 'blogPage.comments' | translate }}</span>
        <pn-icon [icon]="['comment', 'l']" />{{ shortCount(counts.CommentCount) }}
      </button>
    }`,
  styles: `
    :host {
      display: flex;
    }
    button {
      position: relative;
      padding-inline: var(--space-2);
    }
    button:disabled {
      color: var(--text-soft);
      opacity: 1;
    }
    pn-icon {
      font-size: 1.25rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LikeCommentComponent {
  readonly post = input.required<PostReactions>();
  readonly allows = input.required<Pick<PostDto, 'IsLikeAllowed' | 'IsCommentsAllowed'>>();
  readonly scrambledId = input.required<string>();

  protected readonly shortCount = shortCount;
  protected readonly isCommentBtnDisabled = inject(isCommentBtnDisabled);
  protected readonly commentsUrl = computed(
    () => `${Actions.Blog.pageUrl}/${this.scrambledId()}?${QueryStrings.scrollToBottom}=true`,
  );
  protected readonly navigation = inject(PnNavigation);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(BlogService);

  protected toggleLike(): void {
    const post = this.post();
    this.requests.save(this.service.likeUnlike(this.scrambledId()), () => {
      post.LikedCount += post.IsCurrentUserLiked ? -1 : 1;
      post.IsCurrentUserLiked = !post.IsCurrentUserLiked;
    });
  }
}
