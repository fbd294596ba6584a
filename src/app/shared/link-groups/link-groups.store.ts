import { inject } from '@angular/core';
import { Actions, createEffect, ofType, provideEffects } from '@ngrx/effects';
import { createAction, createFeatureSelector, createReducer, on, props, provideState } from '@ngrx/store';
import { filter, map, Observable, switchMap } from 'rxjs';
import { untilAnswered } from '../requests/until-answered';
import { ReportLinkDto } from './report-link.dto';

/**
 * The store feature of a page of links: the cards of the last visit show until the new answer is there.
 * `createReader` may call `inject`; the page's route takes `providers`.
 */
export function linkGroupsStore(name: 'Reports' | 'Tools', createReader: () => () => Observable<ReportLinkDto[] | null>) {
  const key = name.toLowerCase();
  const fetch = createAction(`[Fetch_${name}] Fetch ${name} Data`);
  const list = createAction(`[List_${name}] List ${name} Data`, props<{ payload: ReportLinkDto[] }>());
  const reducer = createReducer<ReportLinkDto[]>(
    [],
    on(list, (_, { payload }) => payload),
  );
  const load = createEffect(
    (actions$ = inject(Actions), read = createReader()) =>
      actions$.pipe(
        ofType(fetch),
        switchMap(() => read().pipe(untilAnswered())),
        filter((groups) => Array.isArray(groups)),
        map((payload) => list({ payload })),
      ),
    { functional: true },
  );
  return {
    fetch,
    groups: createFeatureSelector<ReportLinkDto[]>(key),
    providers: [provideState(key, reducer), provideEffects({ load })],
  };
}
