import { provideEffects } from '@ngrx/effects';
import { createFeatureSelector, createReducer, on, provideState } from '@ngrx/store';
import type { DioceseChurchDto, DioceseChurches } from '../records/church';
import { ChurchesActions } from './churches.actions';
import { ChurchesEffects } from './churches.effects';

interface ChurchesState {
  list: DioceseChurches | null;
}

const holding = (Data: DioceseChurchDto[]): ChurchesState => ({ list: { Data, Total: Data.length } });

const reducer = createReducer<ChurchesState>(
  { list: null },
  on(ChurchesActions.list, (_, { payload }) => ({ list: payload })),
  on(ChurchesActions.saved, (state, { payload: { Type, ResultData: church } }) => {
    if (Type !== 'success' || !state.list) return state;
    const rows = state.list.Data ?? [];
    return holding(
      rows.some(({ Id }) => Id === church.Id) ? rows.map((row) => (row.Id === church.Id ? church : row)) : [...rows, church],
    );
  }),
  on(ChurchesActions.deleted, (state, { payload: { Type, ResultData: id } }) =>
    Type === 'success' && state.list
      ? holding((state.list.Data ?? []).filter((row) => row.ChurchServiceIdScrambled !== id))
      : state,
  ),
);

export const selectChurches = createFeatureSelector<ChurchesState>('churches');

/** For every route whose screen lists or saves churches. */
export const churchesProviders = [provideState('churches', reducer), provideEffects(ChurchesEffects)];
