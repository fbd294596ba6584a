import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideState, provideStore, Store } from '@ngrx/store';
import { requestFlags } from '@app/core/data/request-flags';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import * as actions from './dashboard.actions';
import { DashboardEffects } from './dashboard.effects';
import { DashboardWidgetVm } from './dashboard.records';
import { dashboardFeature } from './dashboard.state';

const widget = (Widget: string, IsShown = true) =>
  ({ WidgetTitle: Widget, Model: { Widget, IsShown }, CardValue: {} }) as DashboardWidgetVm;

describe('the dashboard in the store', () => {
  let server: PlayedServer;
  let store: Store;

  const followUps = () => store.selectSignal(dashboardFeature.selectFollowUp)();
  const shown = () =>
    store
      .selectSignal(dashboardFeature.selectWidgets)()
      ?.filter(({ Model }) => Model.IsShown).length;

  beforeEach(() => {
    vi.useFakeTimers();
    server = playServer(provideStore(), provideState(dashboardFeature), provideEffects(DashboardEffects));
    store = TestBed.inject(Store);
    store.dispatch(actions.openDashboard({ owner: '1/1' }));
  });

  afterEach(() => vi.useRealTimers());

  it('blocks the screen for the first load only, and keeps the newest answer, also after a failure', () => {
    const load = () => {
      store.dispatch(actions.fetchDashboardFollowUp());
      return server.requests('ListFollowUp').at(-1)!;
    };
    const first = load();
    const second = load();
    expect(first.cancelled).toBe(true);
    second.flush({ Type: 'success', ResultData: [{ Id: 2 }] });
    const third = load();
    expect([first, second, third].map(({ request }) => request.context.get(requestFlags.displayBlockUI))).toEqual([
      true,
      true,
      false,
    ]);
    third.flush(null, { status: 400, statusText: 'Bad Request' });
    vi.advanceTimersByTime(1000);
    server.request('ListFollowUp').flush(null, { status: 400, statusText: 'Bad Request' });
    expect(followUps()).toEqual([{ Id: 2 }]);
    load().flush({ Type: 'success', ResultData: [] });
    expect(followUps()).toEqual([]);
  });

  it('hides a card at once, whatever was read before, and shows it again when the server refuses', () => {
    const widgets = [widget('people'), widget('families')];
    store.dispatch(actions.setDashboardWidgets({ payload: widgets }));
    store.dispatch(actions.fetchDashboardWidgets());
    const [before] = server.requests('GetDashboardWidgets');
    store.dispatch(actions.showHideWidget({ payload: [{ Widget: 'people', IsShown: false }] }));
    expect(before.cancelled).toBe(true);
    expect(shown()).toBe(1);
    server.answer('ShowHideWidgets', null, { Type: 'error' });
    server.answer('GetDashboardWidgets', widgets);
    expect(shown()).toBe(2);
  });

  it('goes on without cards when the first answer has none, and keeps the stored ones later', () => {
    const refuse = () => {
      store.dispatch(actions.fetchDashboardWidgets());
      server.answer('GetDashboardWidgets', null, { Type: 'error' });
      return shown();
    };
    expect(refuse()).toBe(0);
    store.dispatch(actions.setDashboardWidgets({ payload: [widget('people')] }));
    expect(refuse()).toBe(1);
  });

  it('keeps its parts for the same user and church service only', () => {
    store.dispatch(actions.setDashboardFollowUp({ payload: [] }));
    store.dispatch(actions.openDashboard({ owner: '1/1' }));
    expect(followUps()).toEqual([]);
    store.dispatch(actions.openDashboard({ owner: '1/2' }));
    expect(followUps()).toBeNull();
  });
});
