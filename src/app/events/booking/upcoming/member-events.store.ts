import { inject, Injectable } from '@angular/core';
import { Actions, createEffect, EffectSources, ofType } from '@ngrx/effects';
import { createAction, createReducer, on, props, ReducerManager, Store } from '@ngrx/store';
import { filter, map, Observable, of, switchMap } from 'rxjs';
import { untilAnswered } from '@app/shared/requests/until-answered';
import { EventCommonService, type EventsCardsConfiguration } from '../../event-common.service';
import type { OccurrenceCardVm } from '../../occurrence-card-vm';
import { MemberEventService } from '../../records/member-event.service';

export const MemberEventsActions = {
  fetchEvents: createAction('[HOME] Fetch PublicEventsInstances Info'),
  fetchConfiguration: createAction('[HOME] Fetch Events Cards Configuration'),
  eventsData: createAction('[HOME] Home Events Data', props<{ payload: OccurrenceCardVm[] }>()),
  configurationData: createAction('[HOME] Events Cards Configuration Data', props<{ payload: EventsCardsConfiguration }>()),
};

/** Each is absent until it was first loaded. */
interface MemberEventsState {
  events?: OccurrenceCardVm[];
  eventsCardsConfiguration?: EventsCardsConfiguration;
}

const reducer = createReducer<MemberEventsState>(
  {},
  on(MemberEventsActions.eventsData, (state, { payload }) => ({ ...state, events: payload })),
  on(MemberEventsActions.configurationData, (state, { payload }) => ({ ...state, eventsCardsConfiguration: payload })),
);

/** Keeps a member's coming events for the run. Asking for it registers its store feature and effects, wherever the list stands. */
@Injectable({ providedIn: 'root' })
export class MemberEventsStore {
  private readonly actions = inject(Actions);
  private readonly common = inject(EventCommonService);
  private readonly service = inject(MemberEventService);
  readonly state = inject<Store<{ memberEvents?: MemberEventsState }>>(Store).selectSignal((all) => all.memberEvents ?? {});

  readonly fetchEvents$ = createEffect(() =>
    this.actions.pipe(
      ofType(MemberEventsActions.fetchEvents),
      switchMap(() => answered(this.service.getPublicEventsInstances(!this.state().events))),
      map((payload) => MemberEventsActions.eventsData({ payload })),
    ),
  );

  readonly fetchConfiguration$ = createEffect(() =>
    this.actions.pipe(
      ofType(MemberEventsActions.fetchConfiguration),
      map(() => this.state().eventsCardsConfiguration),
      switchMap((stored) => (stored ? of(stored) : answered(this.common.getEventsCardsConfigurations()))),
      map((payload) => MemberEventsActions.configurationData({ payload })),
    ),
  );

  constructor() {
    inject(ReducerManager).addReducer('memberEvents', reducer);
    inject(EffectSources).addEffects(this);
  }
}

/** A failure leaves what is stored, and the effect alive. */
function answered<Answer>(request: Observable<Answer | null>): Observable<Answer> {
  return request.pipe(
    filter((answer): answer is Answer => !!answer),
    untilAnswered(),
  );
}
