import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NEVER, type Observable, of } from 'rxjs';
import { environment } from '../settings/environment';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';
import { Globals } from '../state/globals';
import type { CurrentUserSettings } from '../state/user-settings';
import { playServer } from '../testing/data-layer';
import { provideTexts } from '../translate/translation.module';
import { AppErrorHandler } from './app-error-handler';
import type { SessionRecorder } from './session-recorder.service';

const LOST_FILE = 'Failed to fetch dynamically imported module: https://app.test/chunk-1.js';

const page = globalThis as { configApp?: object; sessionRecorder?: Partial<SessionRecorder> };

describe('AppErrorHandler', () => {
  let sent: any[];
  let shown: unknown[];
  let reload: ReturnType<typeof vi.fn>;
  let startPage: string;
  let hidden: Observable<unknown>;
  let handler: AppErrorHandler;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'error').mockReturnValue();
    Object.assign(environment, { production: true });
    settings.keys.errorReporting = 'https://errors.test';
    page.configApp = { isProduction: true, isLocal: false, environment: 'Stage' };
    page.sessionRecorder = { getSessionURL: (callback) => callback('https://recording.test/1') };
    sent = [];
    shown = [];
    hidden = of(undefined);
    document.head.innerHTML = '<script src="main-1.js"></script>';
    reload = vi.fn();
    sessionStorage.clear();
    const fakeWindow = {
      sessionStorage,
      setTimeout: window.setTimeout.bind(window),
      clearTimeout: window.clearTimeout.bind(window),
      location: {
        pathname:
          '/12/Core/Dashboard(modal:ManageMember/%2FCore%2FMember%2FNew%3FMobile=0101&AddressLine=Nile%252F5//extraModal:Register)',
        origin: 'https://app.test',
        reload,
      },
      addEventListener: () => {},
      document,
      fetch: async () => new Response(startPage, { status: startPage ? 200 : 502 }),
      navigator: { sendBeacon: (_: string, body: string) => sent.push(JSON.parse(body)) },
    };
    playServer(provideTexts(), AppErrorHandler, { provide: WINDOW, useValue: fakeWindow });
    handler = TestBed.inject(AppErrorHandler);
    TestBed.inject(Router).navigated = true;
    Object.defineProperty(handler, 'notifications', {
      value: { showMessage: (text: string) => shown.push(text) && { onHidden: hidden } },
    });
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
    Object.assign(environment, { production: false });
    settings.keys.errorReporting = '';
    delete page.configApp;
    delete page.sessionRecorder;
  });

  const signIn = (user: Partial<CurrentUserSettings> | null) =>
    vi.spyOn(TestBed.inject(Globals), 'currentUserSettingsVm', 'get').mockReturnValue(user as CurrentUserSettings);

  it('tells who was signed in, and nothing of them once they have left', () => {
    signIn({ UserEmail: 'anna@x.org', CurrentChurchServiceId: '12' });
    handler.handleError(new Error('first'));
    signIn(null);
    handler.handleError(new Error('second'));
    vi.advanceTimersByTime(3000);
    expect(sent[0]).toMatchObject({
      message: 'first',
      path: '/12/Core/Dashboard(modal:ManageMember/%2FCore%2FMember%2FNew//extraModal:Register)',
      environment: 'Stage',
      user: { email: 'anna@x.org' },
      tags: { ChurchServiceId: '12' },
      extra: { sessionURL: 'https://recording.test/1' },
    });
    expect(sent[1].user).toBeUndefined();
    expect(Object.keys(sent[1].tags)).toEqual(['clientApp.version']);
  });

  it.each([
    [
      'the body of a refused request',
      new HttpErrorResponse({ status: 500, error: { message: 'No seat left' } }),
      ['No seat left'],
    ],
    ['the cause behind a wrapper', { message: 'wrapper', originalError: new Error('cause') }, ['cause']],
    ['nothing about a layout that takes two rounds', new Error('ResizeObserver loop limit exceeded'), []],
  ])('reports %s', (_, error, messages) => {
    handler.handleError(error);
    vi.advanceTimersByTime(3000);
    expect(sent.map(({ message }) => message)).toEqual(messages);
  });

  it('reports the same error once a minute, however often the page is drawn', () => {
    const nameOfNobody = () => new TypeError('no name');
    const errors = [nameOfNobody(), nameOfNobody()];
    for (let second = 0; second < 90; second++) {
      errors.forEach((error) => handler.handleError(error));
      vi.advanceTimersByTime(1000);
    }
    vi.advanceTimersByTime(3000);
    // Two parts of the program use the same function: each is reported at the start and a minute later.
    expect(sent).toHaveLength(4);
  });

  it('stays silent on a local page', () => {
    page.configApp = { isProduction: true, isLocal: true, environment: 'Local' };
    handler.handleError(new Error('here'));
    vi.advanceTimersByTime(3000);
    expect(sent).toEqual([]);
  });

  it.each([
    ['is away for a moment', 'main-1.js', ['common.pageNotLoaded', 'common.newUpdateAvailable']],
    ['was replaced by a newer one', 'main-2.js', ['common.newUpdateAvailable', 'common.newUpdateAvailable']],
    ['is out of reach', '', ['common.pageNotLoaded', 'common.pageNotLoaded']],
    ['is a page now, as Safari says', '', ['common.pageNotLoaded'], "'text/html' is not a valid JavaScript MIME type."],
    [
      'another site keeps back',
      'main-1.js',
      ['common.pageNotLoaded', 'common.pageNotLoaded'],
      'The library googleMaps could not be loaded.',
    ],
  ])('tells of a file that %s, and leaves a new start to the person', async (_, program, told, message = LOST_FILE) => {
    startPage = program;
    for (const at of told.keys()) {
      handler.handleError(new Error(message));
      await vi.waitFor(() => expect(shown).toEqual(told.slice(0, at + 1)));
    }
    expect(reload).not.toHaveBeenCalled();
  });

  it('offers a new start also while the lost file is still told, where the browser never asks for it again', async () => {
    [startPage, hidden] = ['main-1.js', NEVER];
    handler.handleError(new Error(LOST_FILE));
    await vi.waitFor(() => expect(shown).toEqual(['common.pageNotLoaded']));
    handler.handleError(new Error(LOST_FILE));
    await vi.waitFor(() => expect(shown).toEqual(['common.pageNotLoaded', 'common.newUpdateAvailable']));
  });
});
