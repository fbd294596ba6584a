import { createAction, props } from '@ngrx/store';
import type { EventsCardsConfiguration, OccurrenceCardVm } from '@app/events';
import { DashboardFollowUpVm, DashboardWidgetDto, DashboardWidgetVm } from './dashboard.records';

const payload = <Payload>() => props<{ payload: Payload }>();

/** The dashboard opens for a user in a church service: nothing of another one stays. */
export const openDashboard = createAction('[Open_Dashboard] Open Dashboard', props<{ owner: string }>());

export const fetchDashboardSchedules = createAction('[Fetch_Dashboard_Schedules] Fetching Dashboard Schedules');
export const setDashboardSchedules = createAction(
  '[List_Dashboard_Schedules] List Dashboard Schedules',
  payload<OccurrenceCardVm[]>(),
);
export const fetchDashboardFollowUp = createAction('[Fetch_Dashboard_FollowUp] Fetching Dashboard FollowUp');
export const setDashboardFollowUp = createAction(
  '[List_Dashboard_FollowUp] List Dashboard FollowUp',
  payload<DashboardFollowUpVm[]>(),
);
export const fetchDashboardWidgets = createAction('[Fetch_Dashboard_Widgets] Fetching Dashboard Widgets');
export const setDashboardWidgets = createAction(
  '[List_Dashboard_Widgets] List Dashboard Widgets',
  payload<DashboardWidgetVm[]>(),
);
export const showHideWidget = createAction('[ShowHide_Widget] Show Hide Widget', payload<DashboardWidgetDto[]>());
export const showHideWidgetSuccessfully = createAction(
  '[ShowHide_Widget_Successfully] Show Hide Widget Successfully',
  payload<unknown>(),
);
export const fetchEventsCardsConfiguration = createAction(
  '[Fetch_Events_CardsConfiguration] Fetching Events Cards Configuration',
);
export const setEventsCardsConfiguration = createAction(
  '[List_Events_CardsConfiguration] List Events Cards Configuration',
  payload<EventsCardsConfiguration>(),
);
