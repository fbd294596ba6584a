import { createAction, createFeature, createReducer, createSelector, on, props } from '@ngrx/store';
import { cardControlsOf, type PageCardVm } from '@app/pages';

export const GuestActions = {
  fetchCards: createAction('[Guest] Fetch Cards', props<{ churchId?: string; showLoading: boolean }>()),
  pushCardsList: createAction('[Guest] Push Cards List', props<{ cards: PageCardVm[] }>()),
};

/** The cards outlive the page, so that it shows them at once when it opens again. */
export const guestFeature = createFeature({
  name: 'guest',
  reducer: createReducer(
    { cards: [] as PageCardVm[], isAnswered: false },
    on(GuestActions.pushCardsList, (_, { cards }) => ({ cards, isAnswered: true })),
  ),
});

export const selectGuestCards = guestFeature.selectCards;
export const selectGuestCardControls = createSelector(selectGuestCards, cardControlsOf);
