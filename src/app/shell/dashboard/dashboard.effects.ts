import { inject, Injectable } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Action, ActionCreator, Store } from '@ngrx/store';
import {
  catchError,
  concatMap,
  defaultIfEmpty,
  filter,
  identity,
  map,
  Observable,
  of,
  switchMap,
  takeUntil,
  withLatestFrom,
} from 'rxjs';
import { isAccepted } from '@app/core/data/json-action-result';
import { EventCommonService } from '@app/events';
import { untilAnswered } from '@app/shared/requests/until-answered';
import * as actions from './dashboard.actions';
import { DashboardWidgetVm } from './dashboard.records';
import { DashboardService } from './dashboard.service';
import { dashboardFeature } from './dashboard.state';

const { selectSchedules, selectFollowUp, selectWidgets, selectEventsCardsConfiguration } = dashboardFeature;

/** Loads the parts of the dashboard. */
@Injectable()
export class DashboardEffects {
  private readonly actions$ = inject(Actions);
  private readonly store = inject(Store);
  private readonly service = inject(DashboardService);
  private readonly events = inject(EventCommonService);

  readonly listSchedules$ = this.load(
    actions.fetchDashboardSchedules,
    selectSchedules,
    actions.setDashboardSchedules,
    (isFirst) => this.service.listDashboardSchedules(isFirst),
  );

  readonly listFollowUp$ = this.load(actions.fetchDashboardFollowUp, selectFollowUp, actions.setDashboardFollowUp, (isFirst) =>
    this.service.listThisMonthPendingFollowUps(isFirst),
  );

  /** The blocks below the cards wait for the first answer, so a failure counts as one. */
  readonly listWidgets$ = this.load(actions.fetchDashboardWidgets, selectWidgets, actions.setDashboardWidgets, (isFirst) =>
    this.service.getDashboardWidgets(isFirst).pipe(
      // What was read before a choice would undo it.
      takeUntil(this.actions$.pipe(ofType(actions.showHideWidget))),
      untilAnswered(() => isFirst && this.store.dispatch(actions.setDashboardWidgets({ payload: [] }))),
      filter(Boolean),
      isFirst ? defaultIfEmpty<DashboardWidgetVm[], DashboardWidgetVm[]>([]) : identity,
    ),
  );

  readonly listEventsCardsConfiguration$ = this.load(
    actions.fetchEventsCardsConfiguration,
    selectEventsCardsConfiguration,
    actions.setEventsCardsConfiguration,
    (isFirst) => this.events.getEventsCardsConfigurations(isFirst),
  );

  /** One after the other, so that the server ends with the last choice. After a refusal its own list counts again. */
  readonly showHideWidget$ = createEffect(() =>
    this.actions$.pipe(
      ofType(actions.showHideWidget),
      concatMap(({ payload }) => this.service.showHideWidgets(payload).pipe(catchError(() => of(null)))),
      map((answer) =>
        answer && isAccepted(answer)
          ? actions.showHideWidgetSuccessfully({ payload: answer.ResultData })
          : actions.fetchDashboardWidgets(),
      ),
    ),
  );

  /** Only the first load blocks the screen; afterwards the stored part stays on it until the newest answer is there. */
  private load<Part>(
    fetch: ActionCreator<string, () => Action>,
    stored: (state: object) => Part | null,
    set: (payload: { payload: Part }) => Action,
    call: (isFirst: boolean) => Observable<Part>,
  ): Observable<Action> {
    return createEffect(() =>
      this.actions$.pipe(
        ofType(fetch),
        withLatestFrom(this.store.select(stored)),
        switchMap(([, part]) => call(!part).pipe(untilAnswered())),
        map((payload) => set({ payload })),
      ),
    );
  }
}
