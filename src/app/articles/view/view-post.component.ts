import { ChangeDetectionStrategy, Component, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { isLoaded } from '@app/core/start/until-loaded';
import { SrcDirective } from '@app/shared/images/src.directive';
import { TrackAnchorLinksDirective } from '@app/shared/layout/track-anchor-links.directive';
import { SafePipe } from '@app/shared/pipes/safe.pipe';
import { PostStatus, type PostVm } from '../post-records';
import { LikeCommentComponent } from './like-comment.component';
import { PostCommentsComponent } from './post-comments.component';

/** One article as its readers see it. */
@Component({
  selector: 'pn-view-post',
  imports: [LikeCommentComponent, PostCommentsComponent, SafePipe, SrcDirective, TrackAnchorLinksDirective, TranslatePipe],
  templateUrl: './view-post.component.html',
  styleUrl: './view-post.component.scss',
  host: { '(click)': 'openPicture($event)' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ViewPostComponent {
  readonly post = input.required<PostVm>();
  /** Signed-in readers' likes and comments need it. */
  readonly scrambledId = input('');
  readonly isPublic = input(false);
  readonly isPreviewMode = input(false);
  /** The counts have changed. */
  readonly fireRefresh = output();

  /** By its name in the template: named as a class it would load for visitors, too. */
  readonly comments = viewChild<PostCommentsComponent>('comments');
  protected readonly hasComments = isLoaded(() =>
    Promise.all([import('./like-comment.component'), import('./post-comments.component')]),
  );
  protected readonly PostStatus = PostStatus;
  private readonly text = viewChild.required<ElementRef<HTMLElement>>('text');
  private readonly navigation = inject(PnNavigation);

  /** Title, cover and body, for a printed page. */
  get markup(): string {
    return this.text().nativeElement.outerHTML;
  }

  /** A picture that is a link follows the link. */
  protected async openPicture({ target }: Event): Promise<void> {
    if (!(target instanceof HTMLImageElement) || !target.matches('.body img:not(a img)')) return;
    if (!target.src.startsWith('data:image/')) {
      const { origin, pathname } = new URL(target.src);
      return this.navigation.openUrlInBrowser(origin + pathname, false);
    }
    // Browsers open no data address as a page of its own.
    const { showPicture } = await import('./picture-dialog.component');
    showPicture(target.src);
  }
}
