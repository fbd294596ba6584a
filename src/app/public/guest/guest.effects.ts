/*
 * Turns a request for guest cards into a call to the server and puts the answer into the store.
 * The state and the effect are provided together, because the effect also reads the cards already
 * kept there.
 */
import { EnvironmentProviders, inject, Injectable, makeEnvironmentProviders } from '@angular/core';
import { Actions, createEffect, ofType, provideEffects } from '@ngrx/effects';
import { provideState, Store } from '@ngrx/store';
import { filter, map, switchMap } from 'rxjs';
import { DashboardBuilderService } from '@app/pages';
import { untilAnswered } from '@app/shared/requests/until-answered';
import { GuestActions, guestFeature, selectGuestCards } from './guest.state';

@Injectable()
export class GuestEffects {
  private readonly service = inject(DashboardBuilderService);
  private readonly cards = inject(Store).selectSignal(selectGuestCards);

  /**
   * A newer request drops the one still running, so late cards of another church can't overwrite
   * it. The screen may be blocked only while no cards are kept. An empty answer is filtered out
   * and leaves the state as it was.
   */
  readonly fetchCards$ = createEffect(() =>
    inject(Actions).pipe(
      ofType(GuestActions.fetchCards),
      switchMap(({ churchId, showLoading }) =>
        this.service.getGuestCards(churchId, showLoading && !this.cards().length).pipe(untilAnswered()),
      ),
      filter(Boolean),
      map(({ Cards }) => GuestActions.pushCardsList({ cards: Cards ?? [] })),
    ),
  );
}

/** For every route that shows the guest page. */
export function provideGuestCards(): EnvironmentProviders {
  return makeEnvironmentProviders([provideState(guestFeature), provideEffects(GuestEffects)]);
}
