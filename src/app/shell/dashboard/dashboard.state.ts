import { createFeature, createReducer, createSelector, on } from '@ngrx/store';
import type { EventsCardsConfiguration, OccurrenceCardVm } from '@app/events';
import * as actions from './dashboard.actions';
import { DashboardFollowUpVm, DashboardWidgetDto, DashboardWidgetVm } from './dashboard.records';

/** What the dashboard showed last; a part has no value until its first answer. */
export interface DashboardState {
  /** The user and church service that all of it belongs to. */
  owner: string;
  schedules: OccurrenceCardVm[] | null;
  followUp: DashboardFollowUpVm[] | null;
  widgets: DashboardWidgetVm[] | null;
  eventsCardsConfiguration: EventsCardsConfiguration | null;
}

const initialState: DashboardState = {
  owner: '',
  schedules: null,
  followUp: null,
  widgets: null,
  eventsCardsConfiguration: null,
};

const choose = (state: DashboardState, choices: readonly DashboardWidgetDto[]): DashboardState => ({
  ...state,
  widgets: (state.widgets ?? []).map((widget) => {
    const choice = choices.find(({ Widget }) => Widget === widget.Model.Widget);
    return choice ? { ...widget, Model: { ...widget.Model, IsShown: choice.IsShown } } : widget;
  }),
});

export const dashboardFeature = createFeature({
  name: 'dashboard',
  reducer: createReducer(
    initialState,
    on(actions.openDashboard, (state, { owner }) => (owner === state.owner ? state : { ...initialState, owner })),
    on(actions.setDashboardSchedules, (state, { payload: schedules }) => ({ ...state, schedules })),
    on(actions.setDashboardFollowUp, (state, { payload: followUp }) => ({ ...state, followUp })),
    on(actions.setDashboardWidgets, (state, { payload: widgets }) => ({ ...state, widgets })),
    on(actions.setEventsCardsConfiguration, (state, { payload: eventsCardsConfiguration }) => ({
      ...state,
      eventsCardsConfiguration,
    })),
    // At once: the last card that shows must never be hidden too by a quick second click.
    on(actions.showHideWidget, (state, { payload }) => choose(state, payload)),
  ),
  extraSelectors: ({ selectWidgets }) => ({
    selectVisibleWidgets: createSelector(selectWidgets, (widgets) =>
      widgets?.filter(({ Model }) => Model.IsShown).map(({ CardValue }) => CardValue),
    ),
  }),
});
