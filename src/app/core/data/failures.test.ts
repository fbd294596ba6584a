import { ToastrService } from 'ngx-toastr';
import { catchError, EMPTY, firstValueFrom, of, switchMap } from 'rxjs';
import { PnNavigation } from '../navigation/pn-navigation';
import { PlayedServer, playServer, settle } from '../testing/data-layer';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { BaseApiService } from './base-api.service';
import { quietly, tellsItself } from './failures';

describe('a request that fails', () => {
  let server: PlayedServer;
  const navigation = { navigate: vi.fn(), navigateToLoginIfNotAuthorized: vi.fn(), isLeaving: false };
  const client = new BaseApiService('Client', 'Core/Member');
  const send = (name = 'Save') => client.dataService.post(client.createPostRequest(name, {}));
  const fail = (name = 'Save', status = 502) => server.request(name).flush('', { status, statusText: 'Bad Gateway' });
  const toldTimes = () => vi.mocked(ToastrService.prototype.show).mock.calls.length;

  beforeEach(() => {
    vi.restoreAllMocks();
    navigation.isLeaving = false;
    server = playServer({ provide: PnNavigation, useValue: navigation });
    vi.spyOn(ToastrService.prototype, 'show');
    new NotificationsUtility().clearFailures();
  });

  it.each([
    [
      'by itself, whatever the caller does',
      () =>
        send()
          .pipe(catchError(() => EMPTY))
          .subscribe(),
      1,
    ],
    ['not where the caller tells it in its own place', () => send().subscribe({ error: tellsItself }), 0],
    ['not where somebody does who awaited it', () => firstValueFrom(send()).catch(tellsItself), 0],
    [
      'not where nobody waits for it',
      () =>
        send()
          .pipe(
            quietly(),
            catchError(() => of(null)),
          )
          .subscribe(),
      0,
    ],
  ])('is told %s', async (_, ask, times) => {
    void ask();
    fail();
    await settle();
    expect(toldTimes()).toBe(times);
  });

  it('is one message together with others that fail at once, and another after a new try', async () => {
    for (const name of ['One', 'Two']) send(name).subscribe({ error: () => {} });
    fail('One');
    fail('Two');
    await settle();
    expect(toldTimes()).toBe(1);
    new NotificationsUtility().clearFailures();
    send().subscribe({ error: () => {} });
    fail();
    await settle();
    expect(toldTimes()).toBe(2);
  });

  it('is nothing to whoever is being signed out, has asked for something newer, or sees a page that says it', async () => {
    navigation.isLeaving = true;
    send().subscribe({ error: () => {} });
    fail();
    navigation.isLeaving = false;
    const newest = of('Old', 'New')
      .pipe(switchMap((name) => send(name)))
      .subscribe({ error: () => {} });
    expect(server.request('Old').cancelled).toBe(true);
    newest.unsubscribe();
    send().subscribe({ error: () => {} });
    fail('Save', 500);
    await settle();
    expect(toldTimes()).toBe(0);
  });
});
