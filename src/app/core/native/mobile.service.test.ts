import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { Layers } from '../layers/layers';
import { environment } from '../settings/environment';
import { LocalStoreManager } from '../storage/local-store-manager';
import { ChurchAccessService } from '../tenant/church-access.service';
import { settle } from '../testing/data-layer';
import { liveUpdate } from './live-update';
import { MobileService } from './mobile.service';
import { NativeApi } from './native-api';
import { installPhone } from './testing/phone-bridge';

describe('the phone app as a package', () => {
  const setUp = () => {
    TestBed.configureTestingModule({
      providers: [MobileService, provideRouter([]), provideStore({}), provideTranslateService()],
    });
    // The app's start does so before it asks for newer files.
    void liveUpdate.confirm();
    return TestBed.inject(MobileService);
  };

  // Listening starts once the plug-in's script is there, which looks for the phone when it loads.
  beforeAll(() => {
    installPhone({ platform: 'android' });
    return import('@capacitor/app');
  });

  beforeEach(() => {
    sessionStorage.clear();
    localStorage.clear();
    Object.assign(environment, { production: true });
    document.body.innerHTML = '<div class="loading-check-version"><div class="progress-bar"></div></div>';
  });

  afterAll(() => {
    Object.assign(environment, { production: false });
    document.body.innerHTML = '';
  });

  const panel = () => document.querySelector<HTMLElement>('.loading-check-version')!;
  const updateCalls = (calls: string[]) =>
    calls
      .map((call) => /LiveUpdate\.(\w+)/.exec(call)?.[1])
      .filter((name) => ['downloadBundle', 'setNextBundle', 'reload'].includes(name!));

  it('brings newer files with a progress bar and starts again', async () => {
    const phone = installPhone({ platform: 'android', update: { bundleId: 'next' } });
    const service = setUp();
    const progress = vi.spyOn(service, 'progressLoading');
    await service.performManualUpdate();
    expect(progress.mock.calls.flat()).toEqual([25, 50, 100]);
    expect([panel().style.display, panel().textContent]).toEqual(['flex', '100%']);
    expect(updateCalls(phone.calls)).toEqual(['downloadBundle', 'setNextBundle', 'reload']);
  });

  it('shows no page on the old files while the app starts again', async () => {
    const phone = installPhone({ platform: 'android', update: { bundleId: 'next' } });
    const goOn = vi.fn();
    void setUp().isAppUpToDate().then(goOn);
    await vi.waitFor(() => expect(updateCalls(phone.calls)).toContain('reload'));
    await settle(50);
    expect(goOn).not.toHaveBeenCalled();
  });

  it('goes on with the installed files when the download breaks off', async () => {
    const phone = installPhone({ platform: 'android', update: { bundleId: 'next', fails: true } });
    const service = setUp();
    const first = service.performManualUpdate();
    expect(await service.performManualUpdate()).toEqual({});
    expect(await first).toEqual({ isUpdated: false });
    expect([panel().style.display, updateCalls(phone.calls)]).toEqual(['none', ['downloadBundle']]);
  });

  it('takes no files from an address that anybody on the way could change', async () => {
    const open = { bundleId: 'next', downloadUrl: 'http://updates.test/files.zip' };
    const phone = installPhone({ platform: 'ios', answers: { LiveUpdate: { fetchLatestBundle: open } } });
    expect(await setUp().performManualUpdate()).toEqual({ isUpdated: false });
    expect(updateCalls(phone.calls)).toEqual([]);
  });

  it('leaves a form alone that a person is filling in', async () => {
    const phone = installPhone({ platform: 'ios', update: { bundleId: 'next' } });
    const service = setUp();
    let active = 0;
    service.appStateChanged.subscribe(() => active++);
    document.body.insertAdjacentHTML('beforeend', '<form class="ng-dirty"></form>');
    service.updateAppIfAppStateChanged();
    await vi.waitUntil(() => phone.isHeard('App', 'appStateChange'));
    phone.activate();
    await settle(50);
    expect([active, updateCalls(phone.calls)]).toEqual([1, []]);
    document.querySelector('form')!.remove();
    phone.activate();
    await vi.waitFor(() => expect(updateCalls(phone.calls)).toContain('reload'));
  });

  it('keeps what was typed while the newer files came, and starts on them the next time', async () => {
    const phone = installPhone({ platform: 'ios', update: { bundleId: 'next' } });
    const update = setUp().performManualUpdate();
    document.body.insertAdjacentHTML('beforeend', '<form class="ng-dirty"></form>');
    expect(await update).toEqual({ isUpdated: false });
    expect([panel().style.display, updateCalls(phone.calls)]).toEqual(['none', ['downloadBundle', 'setNextBundle']]);
    document.querySelector('form')!.remove();
  });

  it('shows the page again to somebody who stays with unsaved changes, and looks for newer files later', async () => {
    const phone = installPhone({ platform: 'ios', update: { bundleId: 'next' } });
    const service = setUp();
    const question = vi.spyOn(TestBed.inject(Layers), 'askBeforeReload').mockImplementationOnce((_goOn, stay) => stay?.());
    expect(await service.performManualUpdate()).toEqual({ isUpdated: false });
    expect([question.mock.calls.length, panel().style.display]).toEqual([1, 'none']);
    await service.performManualUpdate();
    expect(updateCalls(phone.calls)).toContain('reload');
  });

  it.each([
    // The stored church, the address, where it leads.
    ['stmary', 'https://stmary.verezezo.app/Core/Member?email=a@b.com&next=x.app', 'page /Core/Member?email=a@b.com&next=x.app'],
    ['stmary', 'https://StMary.verezezo.app/forms/9', 'page /forms/9'],
    ['stmary', 'https://stmark.verezezo.app/Core', 'browser'],
    ['stmary', 'https://stmary.verezezo.app/Giving/7', 'browser'],
    ['stmary', 'https://stmary.verezezo.app/Giving', 'browser'],
    ['stmary', 'https://help.verezezo.app/articles', 'browser'],
    ['stmary', 'javascript:alert(1)', 'nothing'],
    ['', 'https://app.verezezo.app/guest', 'page /guest'],
    ['', 'https://stmary.verezezo.app/forms/9', 'browser'],
    ['', 'https://unknown.verezezo.app/guest', 'page /Account/InvalidTenant'],
    ['', 'nowhere', 'nothing'],
  ])('with the church "%s" stored, %s leads to: %s', async (stored, address, expected) => {
    const phone = installPhone({ platform: 'android' });
    const service = setUp();
    const went: string[] = [];
    vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockImplementation(async (url) => !!went.push(`page ${url}`));
    vi.spyOn(NativeApi.Browser, 'openUrlInAppBrowser').mockImplementation(async () => void went.push('browser'));
    vi.spyOn(TestBed.inject(ChurchAccessService), 'checkIfChurchNameFound').mockReturnValue(
      of({ IsTenant: false, TenantWebUrl: null, Churches: [] }),
    );
    TestBed.inject(LocalStoreManager).setPermanentData('pn_clientId', stored);
    service.addAppUrlOpenListener();
    await vi.waitUntil(() => phone.isHeard('App', 'appUrlOpen'));
    phone.openUrl(address);
    await vi.waitFor(() => expect(went.join() || 'nothing').toBe(expected));
  });
});
