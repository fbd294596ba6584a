import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { AuthService } from '@app/core/auth/auth.service';
import { logout } from '@app/core/state/session.actions';
import { PlayedServer, playServer, settle } from '@app/core/testing/data-layer';
import { PnMenuComponent } from './pn-menu.component';

describe('PnMenuComponent', () => {
  let server: PlayedServer;
  let account: PnMenuComponent;
  const dispatched: unknown[] = [];

  beforeEach(() => {
    dispatched.length = 0;
    server = playServer({ provide: Store, useValue: { dispatch: (action: unknown) => dispatched.push(action) } });
    account = TestBed.inject(PnMenuComponent);
  });

  const signedIn = (secondsLeft: number) =>
    TestBed.inject(AuthService).saveLoginDetails('access', 'refresh', new Date(Date.now() + secondsLeft * 1000), true);

  it.each([
    ['answers without a token', (request: string) => server.answer(request, null)],
    ['is broken', (request: string) => server.request(request).flush(null, { status: 400, statusText: 'Broken' })],
  ])('signs out with a token that has expired, also when the server %s', async (_, answer) => {
    await signedIn(10);
    account.logout();
    await vi.waitFor(() => answer('RefreshUserToken'));
    await vi.waitFor(() => expect(dispatched).toEqual([logout()]));
  });

  it('signs out at once with a token that still holds', async () => {
    await signedIn(60);
    account.logout();
    await settle();
    expect([server.requests('RefreshUserToken'), dispatched]).toEqual([[], [logout()]]);
  });

  it('opens no page in a church service that the server refuses', () => {
    const pages: string[] = [];
    const answers = [
      ['success', '/Core/Dashboard'],
      ['error', ''],
    ] as const;
    for (const [Type, page] of answers) {
      account.switchUserAccount('7').subscribe((route) => pages.push(route));
      server.answer('Account/SwitchUserAccount?churchServiceId=7', page, { Type });
    }
    expect(pages).toEqual(['/Core/Dashboard']);
  });
});
