import { createFeature, createReducer, createSelector, on } from '@ngrx/store';
import type { MemberElectionsVm } from '@app/elections';
import { cardControlsOf, type PageCardVm } from '@app/pages';
import type { MemberAccessHomeVm } from './home-records';
import { MemberHomeActions as Home } from './member-home.actions';

export type HomeElection = NonNullable<MemberElectionsVm['Elections']>[number];

export interface HomeState {
  info: MemberAccessHomeVm;
  cards: PageCardVm[];
  electionDetails: MemberElectionsVm | null;
}

const initialState: HomeState = { info: { isDefaultInit: true, Model: {} }, cards: [], electionDetails: null };

function marked(state: HomeState, id: unknown, change: Partial<HomeElection>): HomeState {
  const details = state.electionDetails;
  if (!details) return state;
  const Elections = (details.Elections ?? []).map((one) =>
    String(one.ElectionChurchId) === String(id) ? { ...one, ...change } : one,
  );
  return { ...state, electionDetails: { ...details, Elections } };
}

/** Outlives the page, so that a member who comes back sees it at once. */
export const homeFeature = createFeature({
  name: 'home',
  reducer: createReducer(
    initialState,
    on(Home.infoData, (state, { payload }) => ({ ...state, info: payload })),
    on(Home.pushMemberDashboardCards, (state, { memberDashboardCards }) => ({
      ...state,
      cards: memberDashboardCards.DashboardCards?.Cards ?? [],
    })),
    on(Home.mmberElection, (state, { payload }) => ({ ...state, electionDetails: payload })),
    on(Home.markElectionAsCompleted, (state, { payload }) => marked(state, payload, { IsNominationCompleted: true })),
    on(Home.markElectCandidatesAsCompleted, (state, { payload }) => marked(state, payload, { IsMemberElectedCandidates: true })),
  ),
});

export const {
  selectInfo: selectHomeInfo,
  selectCards: selectHomeCards,
  selectElectionDetails: selectHomeElectionDetails,
} = homeFeature;
export const selectHomeCardControls = createSelector(selectHomeCards, cardControlsOf);
