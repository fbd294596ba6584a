import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { STATUSES, VISIBILITIES } from '../post-labels';
import { type PostListItemVm, PostStatus } from '../post-records';
import { LikeCommentComponent } from '../view/like-comment.component';

@Component({
  selector: 'pn-post-card',
  imports: [IconComponent, LikeCommentComponent, MatTooltip, PnDatePipe, SrcDirective, TranslatePipe],
  templateUrl: './post-card.component.html',
  styleUrl: './post-card.component.scss',
  host: { class: 'pn-card', role: 'article', '[attr.aria-label]': 'post().Title' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PostCardComponent {
  readonly post = input.required<PostListItemVm>();
  readonly isPublic = input(false);
  readonly isMember = input(false);
  readonly delete = output();

  protected readonly PostStatus = PostStatus;
  protected readonly rights = inject(PermissionService).holders.posts;
  protected readonly marks = computed(() => [VISIBILITIES[this.post().Visibility], STATUSES[this.post().Status]]);
  /** The words alone: in a document of its own the body loads no picture and runs nothing. */
  protected readonly excerpt = computed(() => {
    const spaced = this.post().Body.replace(/<\/(p|div|li|h\d|t[dh])>|<br\b/gi, ' $&');
    const { body } = new DOMParser().parseFromString(spaced, 'text/html');
    for (const code of body.querySelectorAll('script, style')) code.remove();
    return body.textContent;
  });
  private readonly navigation = inject(PnNavigation);

  protected open(page = ''): void {
    const { publicUrl, pageUrl } = Actions.Blog;
    void this.navigation.navigateByUrl(
      `${this.isPublic() ? publicUrl : pageUrl}/${this.post().ScrambledId}${page}`,
      null,
      !this.isPublic(),
    );
  }
}
