import { inject, Injectable } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { map, switchMap } from 'rxjs';
import { Globals } from '@app/core/state/globals';
import { HomeService } from '@app/member';
import { untilAnswered } from '@app/shared/requests/until-answered';
import { DashboardBuilderService } from '../cards/dashboard-builder.service';
import { fetchPageContent, pushPageContent } from './page.state';

/** What stands in place of a page that was removed, or is not for this reader. */
const NO_PAGE = { Title: '', AttachmentUrl: '', Cards: [], isMissing: true };

@Injectable()
export class PageEffects {
  private readonly globals = inject(Globals);
  private readonly home = inject(HomeService);
  private readonly cards = inject(DashboardBuilderService);

  readonly fetchPageContent$ = createEffect(() =>
    inject(Actions).pipe(
      ofType(fetchPageContent),
      switchMap(({ churchId, pageId, showLoading }) => {
        const content$ = this.globals.memberAccess
          ? this.home.getMemberAccessDashboardCards(showLoading, pageId).pipe(map((answer) => answer?.DashboardCards ?? null))
          : this.cards.getGuestCards(churchId, showLoading, pageId);
        return content$.pipe(
          map((content) => pushPageContent({ id: pageId, content: content ?? NO_PAGE })),
          untilAnswered(),
        );
      }),
    ),
  );
}
