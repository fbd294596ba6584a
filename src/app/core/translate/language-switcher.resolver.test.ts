import { Directionality } from '@angular/cdk/bidi';
import { TestBed } from '@angular/core/testing';
import { ActivatedRouteSnapshot, convertToParamMap } from '@angular/router';
import { LocalStoreManager } from '../storage/local-store-manager';
import { PlayedServer, playServer, settle } from '../testing/data-layer';
import { LanguageSwitcherResolver } from './language-switcher.resolver';
import { TranslateService } from './translate.service';
import { provideTexts } from './translation.module';

const texts: Record<string, object> = { en: { hi: 'Hello' }, ar: { hi: 'مرحبا' }, fr: { hi: 'Bonjour' } };

function routeTo(params: object, query: object = {}): ActivatedRouteSnapshot {
  return { params, queryParamMap: convertToParamMap(query) } as unknown as ActivatedRouteSnapshot;
}

describe('LanguageSwitcherResolver', () => {
  let server: PlayedServer;
  let resolver: LanguageSwitcherResolver;
  let translate: TranslateService;
  let loaded: string[];

  beforeEach(() => {
    localStorage.clear();
    loaded = [];
    server = playServer(provideTexts());
    resolver = TestBed.inject(LanguageSwitcherResolver);
    translate = TestBed.inject(TranslateService);
  });

  async function open(route: ActivatedRouteSnapshot): Promise<void> {
    let isOpen = false;
    resolver.resolve(route).subscribe({ complete: () => (isOpen = true) });
    while (!isOpen) {
      await settle();
      for (const request of server.requests('app/translate/')) {
        const language = /app\.(\w+)\.json/.exec(request.request.url)![1];
        loaded.push(language);
        if (texts[language]) request.flush(texts[language]);
        else request.flush('', { status: 404, statusText: 'Not Found' });
      }
    }
  }

  it('turns the whole page round for Arabic, and back for English', async () => {
    await open(routeTo({ lang: 'ar' }));
    expect([...document.body.classList]).toEqual(['rtl', 'k-rtl']);
    expect([document.documentElement.dir, document.documentElement.lang, document.body.dir]).toEqual(['rtl', 'ar', 'rtl']);
    expect(TestBed.inject(Directionality).value).toBe('rtl');
    expect(TestBed.inject(LocalStoreManager).getLanguage()).toBe('ar');
    expect([translate.instant('hi'), loaded]).toEqual(['مرحبا', ['ar']]);

    await open(routeTo({ lang: 'en' }));
    expect([...document.body.classList]).toEqual(['ltr', 'k-ltr']);
    expect(document.documentElement.dir).toBe('ltr');
    expect(translate.isLtr).toBe(true);
  });

  it.each([
    ['/FR/Register', routeTo({ lang: 'FR' }), 'Bonjour'],
    ['?lang=fr', routeTo({}, { lang: 'fr' }), 'Bonjour'],
    ['?lang=xx after Arabic', routeTo({}, { lang: 'xx' }), 'مرحبا'],
    ['a language whose file is missing', routeTo({ lang: 'da' }), 'Hello'],
  ])('%s', async (_, route, expected) => {
    await open(routeTo({ lang: 'ar' }));
    await open(route);
    expect(translate.instant('hi')).toBe(expected);
  });

  it('asks for no text without a key, and names roles by their text', () => {
    expect(translate.instant('')).toBe('');
    expect(translate.getLanguageOptions()).toBeUndefined();
    expect(translate.getFamilyRoleList()[1]).toEqual({ Key: 'familyRole.primary', Value: 2 });
  });
});
