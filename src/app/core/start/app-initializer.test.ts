import { TestBed } from '@angular/core/testing';
import type { AppInfo } from '@capacitor/app';
import type { DeviceInfo } from '@capacitor/device';
import { App, Device } from '../native/device-groups';
import { environment } from '../settings/environment';
import { LocalStoreManager } from '../storage/local-store-manager';
import { PlayedServer, playServer, settle } from '../testing/data-layer';
import { TranslateService } from '../translate/translate.service';
import { provideTexts } from '../translate/translation.module';
import { AppInitializer } from './app-initializer';
import { BrandedAppService } from './branded-app.service';

const OWN_APP = 'com.vizuravoz.verezezo';
const colour = () =>
  document.documentElement.style.getPropertyValue('--primary-hex') || document.body.style.getPropertyValue('--primary-hex');

describe('the start', () => {
  let server: PlayedServer;
  let asked: string[];

  beforeEach(() => {
    localStorage.clear();
    document.body.innerHTML = '<div class="loading-page"><i class="img" hidden></i><i class="spinners" hidden></i></div>';
    asked = [];
    server = playServer(provideTexts());
  });

  afterEach(async () => {
    await settle();
    Object.assign(environment, { isNative: false });
    vi.restoreAllMocks();
  });

  /** Runs the start to its end, with answers by a part of the address; a status number is a failure. */
  async function start(answers: Record<string, unknown> = {}): Promise<'ready' | 'failed'> {
    let end: 'ready' | 'failed' | undefined;
    TestBed.inject(AppInitializer)
      .init()
      .subscribe({ complete: () => (end = 'ready'), error: () => (end = 'failed') });
    while (!end) {
      await settle();
      document.dispatchEvent(new Event('deviceready'));
      for (const request of server.requests('app/translate/')) request.flush({});
      for (const request of server.requests('/')) {
        const [name, answer] = Object.entries(answers).find(([part]) => request.request.url.includes(part)) ?? ['?', 404];
        asked.push(name);
        if (typeof answer === 'number') request.flush('', { status: answer, statusText: 'Failed' });
        else request.flush({ Type: 'success', Message: '', ResultData: answer });
      }
    }
    return end;
  }

  it('asks the server nothing when the language is known, and wears the colour of the last visit', async () => {
    const store = TestBed.inject(LocalStoreManager);
    store.setLanguage('fr');
    store.setPermanentData('branded_color', '#aa3300');
    expect(await start()).toBe('ready');
    expect(asked).toEqual([]);
    expect(colour()).toBe('#aa3300');
    expect(document.querySelector('.img')?.hasAttribute('hidden')).toBe(false);
  });

  it("takes a first visit's language and colour from the church", async () => {
    TestBed.inject(LocalStoreManager).setPermanentData('branded_color', '#aa3300');
    expect(await start({ GetUserStateVm: { ApplicationSettings: { Language: 2, Color: '#225588' } } })).toBe('ready');
    expect(TestBed.inject(TranslateService).isArabicLang).toBe(true);
    expect(colour()).toBe('#225588');
  });

  it.each([
    ['failing', 404],
    ['busy', null],
  ])('starts in English, only for now, when a first visit finds the server %s', async (_, answer) => {
    expect(await start({ GetUserStateVm: answer })).toBe('ready');
    expect(TestBed.inject(TranslateService).getCurrentLanguage()).toBe('en');
    expect(TestBed.inject(LocalStoreManager).getLanguage()).toBeNull();
  });

  describe('in the phone app', () => {
    function phone(packageName: string): void {
      Object.assign(environment, { isNative: true });
      vi.spyOn(Device, 'getInfo').mockResolvedValue({ platform: 'ios' } as DeviceInfo);
      vi.spyOn(App, 'getInfo').mockResolvedValue({ id: packageName, version: '6.0.0' } as AppInfo);
      TestBed.inject(LocalStoreManager).setLanguage('en');
    }

    it.each([
      ["the service's own app keeps the church found last", OWN_APP, 'grace', { TenantName: 'other' }, 'grace'],
      ["the service's own app without a church stays without one", OWN_APP, '', { TenantName: 'other' }, null],
      ["a church's own app belongs to that church", 'org.hope', 'grace', { TenantName: 'hope' }, 'hope'],
      ["a church's own app whose church is unknown forgets the old one", 'org.hope', 'grace', {}, null],
      ['an app that does not know its name learns it', '', '', { PackageName: 'org.hope', TenantName: 'hope' }, 'hope'],
    ])('%s', async (_, packageName, stored, configuration, expected) => {
      phone(packageName);
      const store = TestBed.inject(LocalStoreManager);
      if (stored) await store.setPermanentDataAsync('pn_clientId', stored);
      expect(await start({ Configuration: configuration })).toBe('ready');
      expect([store.getData('pn_clientId'), await store.getDataAsync('pn_clientId')]).toEqual([expected, expected]);
    });

    it('does not start without its configuration', async () => {
      phone(OWN_APP);
      expect(await start({ Configuration: 404 })).toBe('failed');
      expect(TestBed.inject(BrandedAppService).deviceInfo?.platform).toBe('ios');
    });
  });
});
