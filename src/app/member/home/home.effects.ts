import { EnvironmentProviders, inject, Injectable, makeEnvironmentProviders } from '@angular/core';
import { Actions, createEffect, ofType, provideEffects } from '@ngrx/effects';
import { provideState, Store } from '@ngrx/store';
import { filter, map, of, switchMap } from 'rxjs';
import { Globals } from '@app/core/state/globals';
import { MemberElectionService } from '@app/elections';
import { untilAnswered } from '@app/shared/requests/until-answered';
import { HomeService } from './home.service';
import { homeFeature } from './home.state';
import { MemberHomeActions as Home } from './member-home.actions';

/** Only the first load of each kind blocks the screen; a refusal leaves what is stored. */
@Injectable()
export class HomeEffects {
  private readonly actions = inject(Actions);
  private readonly service = inject(HomeService);
  private readonly elections = inject(MemberElectionService);
  private readonly globals = inject(Globals);
  private readonly state = inject(Store).selectSignal(homeFeature.selectHomeState);

  readonly infoData$ = createEffect(() =>
    this.actions.pipe(
      ofType(Home.fetchMemberAccessData),
      switchMap(() => this.service.getMemberAccessHome(!!this.state().info.isDefaultInit).pipe(untilAnswered())),
      filter(Boolean),
      map((payload) => Home.infoData({ payload })),
    ),
  );

  readonly fetchMemberCards$ = createEffect(() =>
    this.actions.pipe(
      ofType(Home.fetchMemberCards),
      switchMap(({ showLoading }) =>
        this.service.getMemberAccessDashboardCards(showLoading && !this.state().cards.length).pipe(untilAnswered()),
      ),
      filter(Boolean),
      map((memberDashboardCards) => Home.pushMemberDashboardCards({ memberDashboardCards })),
    ),
  );

  readonly memberElectionHomeData$ = createEffect(() =>
    this.actions.pipe(
      ofType(Home.fetchMemberElection),
      switchMap(() =>
        this.globals.currentUserSettingsVm?.IsElectionEnabled
          ? this.elections.getMemberElections(!this.state().electionDetails).pipe(untilAnswered())
          : of(null),
      ),
      map((details) => Home.mmberElection({ payload: details ?? null })),
    ),
  );
}

/** For every route that shows the member's start page. */
export function provideHome(): EnvironmentProviders {
  return makeEnvironmentProviders([provideState(homeFeature), provideEffects(HomeEffects)]);
}
