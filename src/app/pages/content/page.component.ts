import { ChangeDetectionStrategy, Component, DestroyRef, DOCUMENT, effect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { QueryStrings } from '@app/core/constants/addresses';
import { ContentTitleService } from '@app/core/navigation/content-title.service';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { CardsViewerComponent } from '../cards/cards-viewer.component';
import { fetchPageContent, selectPageContent } from './page.state';

/** The public frame leaves out its own heading while the body has this class. */
const PUBLIC_MODE = 'render-page-for-public';

/** The content of a page card. */
@Component({
  selector: 'pn-content-page',
  imports: [CardsViewerComponent, IconComponent, SrcDirective, TranslatePipe],
  template: `
    @let content = page();
    @if (insideApp && previous.isBackEnabled) {
      <button type="button" class="btn btn-link d-none d-lg-inline-flex px-0" (click)="previous.goBack()">
        <pn-icon icon="arrow-left" class="flip-rtl" />{{ 'common.back' | translate }}
      </button>
    }
    @if (content.AttachmentUrl) {
      <img loading="lazy" resize churchPhoto alt="" [pnSrc]="content.AttachmentUrl" />
    }
    @if (!insideApp && content.Title) {
      <h1>
        <bdi>{{ content.Title }}</bdi>
      </h1>
    }
    <pn-cards-viewer [cards]="content.Cards" />
    @if (content.id !== undefined && !content.Cards.length) {
      <p class="pn-grid-empty text-center">
        {{ (content.isMissing ? 'dashboardBuilder.missingPage' : 'dashboardBuilder.emptyPage') | translate }}
      </p>
    }
  `,
  styles: `
    :host {
      display: block;
      max-width: var(--cards-view-width);
      margin-inline: auto;
    }

    h1 {
      margin-block: var(--space-4) var(--space-3);
    }

    img {
      display: block;
      max-width: 100%;
      margin: 0 auto var(--space-3);
      border-radius: var(--corner-m);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PageComponent {
  private readonly store = inject(Store);
  private readonly route = inject(ActivatedRoute);
  protected readonly previous = inject(PreviousRouteService);
  protected readonly page = this.store.selectSignal(selectPageContent);
  protected readonly insideApp = !!this.route.snapshot.data['insideApp'];

  constructor() {
    this.route.params.pipe(takeUntilDestroyed()).subscribe((params) => {
      const page = { churchId: params[QueryStrings.churchId], pageId: Number(params['id']) };
      this.store.dispatch(fetchPageContent({ ...page, showLoading: true }));
    });
    const titles = inject(ContentTitleService);
    effect(() => titles.changeTitle({ headerText: this.page().Title ?? '', internalId: '', isFirstLoad: false }));
    if (this.insideApp) return;
    const { classList } = inject(DOCUMENT).body;
    classList.add(PUBLIC_MODE);
    inject(DestroyRef).onDestroy(() => classList.remove(PUBLIC_MODE));
  }
}
