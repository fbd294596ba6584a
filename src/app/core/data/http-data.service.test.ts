import { TestBed } from '@angular/core/testing';
import { PnNavigation } from '../navigation/pn-navigation';
import { environment } from '../settings/environment';
import { Globals } from '../state/globals';
import { PlayedServer, playServer, settle } from '../testing/data-layer';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { BaseApiService } from './base-api.service';
import { Connection } from './connection';
import { fileNameOf } from './file-name';
import { HttpDataService } from './http-data.service';
import { KeyValue } from './key-value';

describe('HttpDataService', () => {
  let server: PlayedServer;
  let client: BaseApiService;
  const navigation = { navigate: vi.fn(), navigateToLoginIfNotAuthorized: vi.fn() };

  // What closes the dialogs of a page that is left loads on first use.
  beforeAll(() => import('@app/shared/dialogs/modal-communication'));

  beforeEach(() => {
    sessionStorage.clear();
    history.replaceState(null, '', '/');
    vi.clearAllMocks();
    server = playServer({ provide: PnNavigation, useValue: navigation });
    client = new BaseApiService('Client', 'Core/Member');
  });

  afterEach(async () => {
    await settle();
    vi.restoreAllMocks();
  });

  it('encodes each query value once, keeps the order and joins a query that the method brings', () => {
    const params = client.getlistParams(new KeyValue('text', 'a&b=ü%20'), new KeyValue('id', 5));
    const request = client.createGetRequest('List?all=true', params);
    client.dataService.get(request).subscribe();
    expect(server.request('List').request.urlWithParams).toBe(
      'https://api.verezezo.app/Core/Member/List?all=true&text=a%26b%3D%C3%BC%2520&id=5',
    );
  });

  it('repeats the key of a list for each of its elements', () => {
    client['getResult']('List', { Funds: [3, 5], Groups: [], Name: 'a' }).subscribe();
    expect(server.request('List').request.urlWithParams.split('?')[1]).toBe('Funds=3&Funds=5&Name=a');
  });

  it.each([
    [{ Id: 1 }, '{"Id":1}'],
    ['a text', '"a text"'],
    ['2024', '"2024"'],
    [7, '7'],
    [true, 'true'],
    [null, null],
  ])('posts %j as %s', (body, sent) => {
    client.dataService.post(client.createPostRequest('Save', body)).subscribe();
    expect(server.request('Save').request.serializeBody()).toBe(sent);
  });

  it('answers a kept GET without asking the server, until it expires', () => {
    const answers: unknown[] = [];
    const get = () =>
      client.dataService.get(client.createGetAllRequest('List', true, 1)).subscribe((r) => answers.push(r.ResultData));
    get();
    server.answer('List', 'first');
    get();
    expect(server.requests('List')).toHaveLength(0);
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    get();
    server.answer('List', 'second');
    history.replaceState(null, '', '/7/Core/Dashboard');
    get();
    server.answer('List', 'of another church service');
    expect(answers).toEqual(['first', 'first', 'second', 'of another church service']);
  });

  it.each([
    [500, 'Error/Exception', null],
    [505, 'Core/Error/Exception', { CurrentLoggedInUserId: 'u1' }],
    [302, '/Core/Plans', null],
    [404, undefined, null],
  ])('ends the stream with a text after a failure %i and opens %s', (status, page, user) => {
    TestBed.inject(Globals).currentUserSettingsVm = user as never;
    const failed = vi.fn();
    client.dataService.post(client.createPostRequest('Save', {})).subscribe({ error: failed });
    server.request('Save').flush({ RedirectAction: '/Core/Plans' }, { status, statusText: 'Refused' });
    expect(String(failed.mock.lastCall)).toBe(`${status} - Refused {"RedirectAction":"/Core/Plans"}`);
    expect(navigation.navigate.mock.calls).toEqual(page ? [[page]] : []);
    expect(navigation.navigateToLoginIfNotAuthorized).toHaveBeenCalledWith(status);
  });

  it('keeps the page whatever becomes of a request that nobody waits for', () => {
    client['postResult']('CountVisit', {}, { isUnasked: true }).subscribe({ error: () => {} });
    server.request('CountVisit').flush(null, { status: 500, statusText: 'Refused' });
    expect(navigation.navigate).not.toHaveBeenCalled();
  });

  it.each([
    ['the phone app', true, 0, 'flex', 0],
    ['the phone app, where a refused file has another cause', true, 404, 'none', 1],
    ['a browser', false, 0, 'none', 1],
  ])(
    'in %s a lost connection covers the page, and what failed is told when it can be read',
    async (_, isNative, status, display, told) => {
      document.body.innerHTML = '<div class="offline-page" style="display: none"><button></button></div>';
      const panel = document.querySelector<HTMLElement>('.offline-page')!;
      vi.spyOn(environment, 'isNative', 'get').mockReturnValue(isNative);
      const show = vi.spyOn(NotificationsUtility.prototype, 'showNotification').mockReturnValue(undefined);
      TestBed.inject(HttpDataService)
        .getFile(client.createPostRequest('Export', null))
        .subscribe({ error: () => {} });
      const answer = server.request('Export');
      if (status) answer.flush(new ArrayBuffer(0), { status, statusText: 'Refused' });
      else answer.error(new ProgressEvent('error'));
      await settle();
      expect([panel.style.display, show.mock.calls.length]).toEqual([display, told]);
      TestBed.inject(Connection).hidePanel();
      expect([panel.style.display, show.mock.calls.length]).toEqual(['none', 1]);
    },
  );

  it('yields a file with its name and type, and says so when it is refused', async () => {
    const files: unknown[] = [];
    const data = TestBed.inject(HttpDataService);
    const get = () => data.getFile(client.createPostRequest('Export', null)).subscribe((file) => files.push(file));
    get();
    const headers = { 'Content-Disposition': 'attachment; filename="All+people.csv"', 'Content-Type': 'text/csv' };
    server.request('Export').flush(new ArrayBuffer(3), { headers });
    expect(files).toEqual([
      expect.objectContaining({ fileName: 'All people.csv', blob: expect.objectContaining({ type: 'text/csv' }) }),
    ]);
    get();
    server.request('Export').flush(new ArrayBuffer(0), { status: 302, statusText: 'Found' });
    expect(navigation.navigate).toHaveBeenCalledWith('Core/Error/NotAuthorized');
    get();
    const show = vi.spyOn(NotificationsUtility.prototype, 'showNotification').mockReturnValue(undefined);
    const refusal = { Type: 'error', Message: 'Choose people first' };
    const body = Uint8Array.from(JSON.stringify(refusal), (letter) => letter.charCodeAt(0)).buffer;
    server.request('Export').flush(body, { headers: { 'Content-Type': 'application/json' } });
    expect(show.mock.calls[0][0]).toEqual(refusal);
    expect(files.slice(1)).toEqual([null, null]);
  });
});

describe('fileNameOf', () => {
  it.each([
    ['attachment; filename=report.pdf', 'report.pdf'],
    ['attachment; filename="All+people; 2024.csv"; size=4', 'All people; 2024.csv'],
    ['attachment; filename=a%2Fb%20c.pdf', 'a%2Fb c.pdf'],
    [`attachment; filename*=UTF-8''Youth%2C%20A%2BB%2F1.csv`, 'Youth, A+B%2F1.csv'],
    ['attachment; filename="100%.pdf"', '100%.pdf'],
    [`attachment; filename="_.pdf"; filename*=UTF-8''%D9%83%D9%86%D9%8A%D8%B3%D8%A9.pdf`, 'كنيسة.pdf'],
    ['inline', ''],
    [null, ''],
  ])('reads %s as %s', (header, name) => expect(fileNameOf(header)).toBe(name));
});
