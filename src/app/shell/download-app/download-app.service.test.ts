import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { deviceForm } from '@app/core/base/device-form';
import { AlertControllerService, AlertOptions } from '@app/core/native/alert-controller.service';
import { Globals } from '@app/core/state/globals';
import { playServer } from '@app/core/testing/data-layer';
import { DownloadAppService } from './download-app.service';

const links = { AndroidStoreLink: 'https://store.test/android', IosStoreLink: 'NoLink' };
const DAY = 86_400_000;

describe('DownloadAppService', () => {
  const create = vi.fn<(options: AlertOptions) => void>();

  const start = (phone: 'android' | 'ios' | 'none') => {
    vi.spyOn(deviceForm, 'isMobileOriPadPortraitBrowser').mockReturnValue(phone !== 'none');
    vi.spyOn(deviceForm, 'isAndroidBrowser').mockReturnValue(phone === 'android');
    vi.spyOn(deviceForm, 'isIosBrowser').mockReturnValue(phone === 'ios');
    playServer(provideTranslateService(), { provide: AlertControllerService, useValue: { create } });
    Object.assign(TestBed.inject(Globals), { appStoreLinks: links, currentUserSettingsVm: {} });
    return TestBed.inject(DownloadAppService);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    create.mockClear();
    localStorage.clear();
  });
  afterEach(() => vi.useRealTimers());

  it('asks on phones after a while, and again 15 days after the answer', () => {
    const app = start('android');
    const timesAskedAfter = (pause: number) => {
      vi.advanceTimersByTime(pause);
      app.open();
      vi.advanceTimersByTime(20_000);
      return create.mock.calls.length;
    };
    expect(timesAskedAfter(0)).toBe(1);
    create.mock.lastCall![0].cancelHandler!();
    expect([timesAskedAfter(14 * DAY), timesAskedAfter(DAY)]).toEqual([1, 2]);
    vi.spyOn(deviceForm, 'isMobileOriPadPortraitBrowser').mockReturnValue(false);
    expect(timesAskedAfter(0)).toBe(2);
  });

  it.each([
    ['android', links.AndroidStoreLink],
    ['ios', undefined],
    ['none', undefined],
  ] as const)('knows the store page for %s', (phone, link) => {
    expect(start(phone).getAppLinks()).toBe(link);
  });
});
