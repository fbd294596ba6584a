import { TestBed } from '@angular/core/testing';
import { MatDialogRef } from '@angular/material/dialog';
import { Router } from '@angular/router';
import { SwUpdate, VersionEvent } from '@angular/service-worker';
import type { AppInfo } from '@capacitor/app';
import type { DeviceInfo } from '@capacitor/device';
import { of, Subject } from 'rxjs';
import { Layers } from '../layers/layers';
import { AlertControllerService, AlertOptions } from '../native/alert-controller.service';
import { Http } from '../native/device-groups';
import { LocationUtility } from '../navigation/location.utility';
import { environment } from '../settings/environment';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';
import { BrandedAppService } from '../start/branded-app.service';
import { Globals } from '../state/globals';
import { playServer, settle } from '../testing/data-layer';
import { provideTexts } from '../translate/translation.module';
import { EnforceUpdateService } from './enforce-update.service';
import { UpdateAppComponent } from './update-app.component';
import { VersionCheckService } from './version-check.service';

describe('a new version of the web app', () => {
  let events: Subject<VersionEvent>;
  let reload: ReturnType<typeof vi.fn>;
  let ask: ReturnType<typeof vi.spyOn>;

  function open(path: string, content = ''): void {
    Object.assign(environment, { production: true });
    events = new Subject();
    reload = vi.fn();
    const page = document.implementation.createHTMLDocument();
    page.body.innerHTML = content;
    playServer(
      { provide: SwUpdate, useValue: { isEnabled: true, versionUpdates: events, activateUpdate: () => Promise.resolve(true) } },
      {
        provide: WINDOW,
        useValue: {
          document: page,
          location: { href: `https://app.test${path}`, origin: 'https://app.test', reload },
          addEventListener: vi.fn(),
        },
      },
    );
    const service = TestBed.inject(VersionCheckService);
    ask = vi.spyOn(service, 'showNotificationUpdate').mockResolvedValue();
    service.initVersionCheck();
  }

  async function announce(): Promise<void> {
    events.next({ type: 'VERSION_READY' } as VersionEvent);
    await settle();
  }

  afterEach(() => void Object.assign(environment, { production: false }));

  it.each([
    ['/Account/Login?returnUrl=x', true],
    ['/calendar/abc', true],
    ['/forms/7', true],
    ['/12/Core/Dashboard', false],
    ['/12/profile', false],
  ])('on %s comes without asking: %s', async (path, withoutAsking) => {
    open(path);
    await announce();
    expect([reload.mock.calls.length, ask.mock.calls.length]).toEqual(withoutAsking ? [1, 0] : [0, 1]);
  });

  it('waits until staff have closed what is open, and gone on from there', async () => {
    open('/12/Core/Dashboard');
    const close = TestBed.inject(Layers).add({ isOpen: () => true, back: () => {} });
    await announce();
    await TestBed.inject(Router).navigateByUrl('/?dialog');
    expect(ask).not.toHaveBeenCalled();
    close();
    await TestBed.inject(Router).navigateByUrl('/?next');
    await settle();
    expect(ask).toHaveBeenCalledOnce();
  });

  it.each([
    ['comes over a page', false],
    ['stays away from what somebody has opened', true],
  ])('the question %s once its code is there', async (_, isOpened) => {
    open('/12/Core/Dashboard');
    ask.mockRestore();
    const { DialogUtilityService } = await import('@app/shared/dialogs/dialog-utility.service');
    const openDialog = vi.spyOn(TestBed.inject(DialogUtilityService), 'openDialog').mockReturnValue({} as never);
    const shown = TestBed.inject(VersionCheckService).showNotificationUpdate();
    if (isOpened) TestBed.inject(Layers).add({ isOpen: () => true, back: () => {} });
    await shown;
    expect(openDialog).toHaveBeenCalledTimes(isOpened ? 0 : 1);
  });

  it.each([
    ['are filling in', '<form class="ng-dirty"></form>'],
    ['have used, where a card number may stand in its frame', ''],
  ])('waits until a visitor has left the page that they %s', async (_, content) => {
    open('/events/7', content);
    if (!content) document.dispatchEvent(new KeyboardEvent('keydown'));
    await announce();
    expect(reload).not.toHaveBeenCalled();
    const router = TestBed.inject(Router);
    router.resetConfig([{ path: '**', children: [] }]);
    // Within a booking only the query changes.
    await router.navigateByUrl('/?bookingId=5');
    await settle();
    expect(reload).not.toHaveBeenCalled();
    TestBed.inject(WINDOW).document.body.replaceChildren();
    await router.navigateByUrl('/next');
    await settle();
    expect(reload).toHaveBeenCalledOnce();
  });
});

describe('a new version in the app store', () => {
  const dialog = { close: vi.fn() };
  let alerts: AlertOptions[];
  let service: EnforceUpdateService;

  beforeEach(() => {
    localStorage.clear();
    alerts = [];
    dialog.close.mockClear();
    playServer(
      provideTexts(),
      { provide: MatDialogRef, useValue: dialog },
      { provide: AlertControllerService, useValue: { create: async (options: AlertOptions) => alerts.push(options) } },
    );
    service = TestBed.inject(EnforceUpdateService);
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  function phone(platform: 'ios' | 'android', version: string, isEnforced: boolean, answer: unknown): void {
    Object.assign(TestBed.inject(BrandedAppService), {
      deviceInfo: { platform } as DeviceInfo,
      appInfo: { version } as AppInfo,
      canEnforceAndroidUser: isEnforced,
      canEnforceIOSUser: isEnforced,
    });
    vi.spyOn(Http, 'get').mockReturnValue(of({ data: answer, status: 200, headers: {}, url: '' }));
  }

  it.each([
    ['android', '5.3.1', true, '<i>["6.10.2"]</i>', true],
    ['android', '6.10.2', true, '<i>["6.10.2"]</i>', false],
    ['android', '5.3.1', false, '<i>["6.10.2"]</i>', false],
    ['ios', '5.3.1', true, '{"results":[{"version":"5.4"}]}', true],
    ['ios', '5.3.1', true, '{"results":[]}', false],
    ['ios', '5.3.1', true, 'no answer', false],
    ['ios', '5.3.0', false, '', true],
  ] as const)('%s app %s, enforced %s, store says %s: asks %s', (platform, installed, isEnforced, answer, asks) => {
    phone(platform, installed, isEnforced, answer);
    service.checkApp();
    expect(alerts).toHaveLength(asks ? 1 : 0);
  });

  it('is offered again a day after "Not Now"', () => {
    vi.useFakeTimers({ now: new Date(2026, 4, 1, 10) });
    phone('ios', '5.0.0', false, '');
    service.checkApp();
    alerts[0].cancelHandler?.();
    vi.setSystemTime(new Date(2026, 4, 2, 9, 59));
    service.checkApp();
    expect(alerts).toHaveLength(1);
    vi.setSystemTime(new Date(2026, 4, 2, 10, 1));
    service.checkApp();
    expect(alerts).toHaveLength(2);
  });

  it("never sends the user of a church's own app to the page of the service's app", () => {
    const open = vi.spyOn(TestBed.inject(LocationUtility), 'href', 'set').mockReturnValue();
    vi.spyOn(settings, 'storeLinks', 'get').mockReturnValue({ android: 'https://store.test/own', ios: '' });
    for (const packageName of ['org.stmary.app', settings.packageNames.android]) {
      TestBed.inject(BrandedAppService).packageName = packageName;
      service.updateNativeApp();
    }
    expect(open.mock.calls).toEqual([['https://store.test/own']]);
  });

  it.each([
    ['NoLink', 1],
    ['https://store.test/app', 0],
  ])('lets nobody get stuck who has an old app and the store link "%s"', (AndroidStoreLink, closed) => {
    Object.assign(environment, { isNative: true });
    vi.spyOn(TestBed.inject(LocationUtility), 'href', 'set').mockReturnValue();
    TestBed.inject(Globals).appStoreLinks = { AndroidStoreLink, IosStoreLink: '' };
    TestBed.runInInjectionContext(() => new UpdateAppComponent()).updateNow();
    Object.assign(environment, { isNative: false });
    expect(dialog.close).toHaveBeenCalledTimes(closed);
  });
});
