import { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom, Observable, of, throwError } from 'rxjs';
import { MainInterceptor } from '../data/interceptors/main.interceptor';
import { Globals } from '../state/globals';
import { forStaff } from './for-staff';
import { SelectivePreloadingStrategy } from './selective-preloading.strategy';

const visitor = { currentUserSettingsVm: null, loggedInMemberAccess: false };
const member = { currentUserSettingsVm: {}, loggedInMemberAccess: true };
const staff = { currentUserSettingsVm: {}, loggedInMemberAccess: false };
const feature = () => of('feature');
const missing = () => throwError(() => new TypeError('Failed to fetch'));

const opened = {};
const router = { currentNavigation: () => null as object | null, lastSuccessfulNavigation: () => opened };
const injectorFor = (user: object) =>
  Injector.create({
    providers: [
      SelectivePreloadingStrategy,
      { provide: Globals, useValue: user },
      { provide: Router, useValue: router },
      { provide: MainInterceptor, useValue: { isSomebodyWaiting: false } },
    ],
  });

it('waits while a page is on its way', () => {
  vi.useFakeTimers();
  const load = vi.fn(feature);
  router.currentNavigation = () => ({});
  injectorFor(staff).get(SelectivePreloadingStrategy).preload({}, load).subscribe();
  vi.advanceTimersByTime(60_000);
  expect(load).not.toHaveBeenCalled();
  router.currentNavigation = () => null;
  vi.advanceTimersByTime(60_000);
  expect(load).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

it.each([
  ['loads a feature', {}, visitor, feature, 'feature'],
  ['leaves a dialog for its first use', { data: { noPreload: true } }, staff, feature, null],
  ['leaves a feature for later whose files cannot be had', {}, staff, missing, null],
  ["loads the staff's screens for staff", forStaff({}), staff, feature, 'feature'],
  ["spares a member the staff's screens", forStaff({}), member, feature, null],
  ['spares them whoever has not signed in yet', forStaff({}), visitor, feature, null],
  ['loads nothing ahead for who saves data', {}, staff, feature, null, { saveData: true }],
])('%s', async (_, route, user, load: () => Observable<unknown>, expected, connection = { saveData: false }) => {
  Object.defineProperty(navigator, 'connection', { value: connection, configurable: true });
  const injector = injectorFor(user);
  vi.useFakeTimers();
  const preloaded = firstValueFrom(injector.get(SelectivePreloadingStrategy).preload(route, load));
  vi.runAllTimers();
  vi.useRealTimers();
  expect(await preloaded).toBe(expected);
});
