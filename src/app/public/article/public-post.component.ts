import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import type { Subscription } from 'rxjs';
import { BlogService, PostStatus, PostVisibility, type PostVm } from '@app/articles';
import { NotAvailablePostComponent, ViewPostComponent } from '@app/articles/screens';
import { AuthService } from '@app/core/auth/auth.service';
import { Actions } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { MAY_BE_FOR_MEMBERS } from '@app/core/navigation/refused-entry';
import { updateAccountSettings } from '@app/core/state/account-state';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { PublicLayoutComponent } from '../layout/public-layout.component';
import { PublicLayoutStyleService } from '../layout/public-layout-style.service';

/** An article for visitors, under its church's name and logo. One that isn't public leads to the sign-in. */
@Component({
  selector: 'pn-public-post',
  imports: [NotAvailablePostComponent, ViewPostComponent],
  template: `@if (post; as shown) {
    @if (shown.Model.Status === PostStatus.Published) {
      <pn-view-post [post]="shown" [isPublic]="true" />
    } @else {
      <pn-not-available-post />
    }
  }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PublicPostComponent {
  protected post?: PostVm;
  protected readonly PostStatus = PostStatus;
  private readonly layout = inject(PublicLayoutComponent);
  private readonly style = inject(PublicLayoutStyleService);
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly navigation = inject(PnNavigation);
  private readonly auth = inject(AuthService);
  private readonly blog = inject(BlogService);
  private readonly location = inject(Location);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private mayBeForMembers = false;
  private loading?: Subscription;

  constructor() {
    this.style.fitLargePage(this.layout, true, 'article-view wz-data');
    inject(DestroyRef).onDestroy(() => this.style.fitLargePage(this.layout, false));
    // The page stays when a link leads from one article to another.
    this.requests.listen(inject(ActivatedRoute).paramMap, (params) => this.load(params.get('id')!));
  }

  private load(id: string): void {
    this.mayBeForMembers = !!(this.location.getState() as Record<string, unknown> | null)?.[MAY_BE_FOR_MEMBERS];
    this.loading?.unsubscribe();
    this.post = undefined;
    this.loading = this.requests.load(this.blog.getPublicPost(id), (post) => post?.Model && this.show(post, id));
  }

  private show(post: PostVm, id: string): void {
    if (post.ServiceName) this.store.dispatch(updateAccountSettings(post.ServiceName, post.ServiceLogoPath ?? null));
    const returnUrl = `${Actions.Blog.pageUrl}/${id}`;
    const { Status, Visibility } = post.Model;
    // Whoever was sent a draft to read can do so after signing in.
    const isForStaff = Status !== PostStatus.Published && this.mayBeForMembers;
    if (Visibility === PostVisibility.Guests && !isForStaff) this.post = post;
    // The login page would send somebody who is signed in to their start page.
    else if (this.auth.isLoggedIn) void this.navigation.navigate(returnUrl, true);
    else void this.router.navigate(['/Account/Login'], { queryParams: { returnUrl }, replaceUrl: true });
  }
}
