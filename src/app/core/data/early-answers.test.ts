import { TestBed } from '@angular/core/testing';
import { AuthTempValues } from '../auth/auth-temp-values';
import { LocalStoreManager } from '../storage/local-store-manager';
import { PlayedServer, playServer, settle } from '../testing/data-layer';
import { BaseApiService } from './base-api.service';
import { askEarly, endEarlyAnswers } from './early-answers';
import { ownHeaders } from './interceptors/own-headers';

const ADDRESS = 'https://api.verezezo.app/Public/Post/Get';

describe('what the start page has asked for', () => {
  let server: PlayedServer;
  const shown: unknown[] = [];
  const client = new BaseApiService('Client', 'Public/Post');

  const askAs = (language: string, status = 200) => {
    vi.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json({ ResultData: 'early' }, { status }));
    const asker = { language, isMemberView: false, isManagerView: false, referrer: document.referrer, isForTexts: false };
    void askEarly(ADDRESS, { ...ownHeaders(asker), 'Content-Type': 'application/json' });
  };
  const get = async () => {
    client.dataService.get(client.createGetAllRequest('Get')).subscribe(({ ResultData }) => shown.push(ResultData));
    await settle();
    for (const request of server.requests('Get')) request.flush({ Type: 'success', ResultData: 'asked again' });
    return shown.at(-1);
  };

  beforeEach(() => {
    localStorage.clear();
    history.replaceState(null, '', '/');
    Object.assign(globalThis, { earlyAnswers: undefined });
    server = playServer();
    TestBed.inject(LocalStoreManager).setLanguage('en');
  });
  afterEach(() => vi.restoreAllMocks());

  it('is taken once', async () => {
    askAs('en');
    expect([await get(), await get()]).toEqual(['early', 'asked again']);
  });

  it('is not kept any more when the program has long been running', async () => {
    vi.useFakeTimers();
    endEarlyAnswers();
    vi.runAllTimers();
    vi.useRealTimers();
    askAs('en');
    expect(await get()).toBe('asked again');
  });

  it.each([
    ['another language', () => askAs('ar')],
    [
      'a visitor, when somebody has signed in',
      () => {
        askAs('en');
        TestBed.inject(AuthTempValues).accessToken = 'token';
      },
    ],
    ['nothing, as it failed', () => askAs('en', 500)],
    [
      'a time before a change',
      async () => {
        askAs('en');
        client.dataService.post(client.createPostRequest('Change', {})).subscribe();
        await settle();
      },
    ],
  ])('is not taken when it was for %s', async (_, ask) => {
    await ask();
    expect(await get()).toBe('asked again');
  });
});
