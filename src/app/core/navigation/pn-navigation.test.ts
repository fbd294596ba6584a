/*
 * Drives PnNavigation through a real router, while the window and the services that end a session
 * are fakes. Before each test the settings and a small menu are loaded, and the titles that
 * PnNavigation announces are gathered in one list. The tests compare the router's address, that
 * list and the calls made. The 42 in the expected addresses is the church service id from the
 * settings.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { AccountService } from '../api/account.service';
import { AuthService } from '../auth/auth.service';
import { AuthTempValues } from '../auth/auth-temp-values';
import { WINDOW } from '../settings/window';
import { Globals } from '../state/globals';
import { menuItem, userMenu, userSettings } from '../testing/records';
import { ContentTitleService, PageTitle } from './content-title.service';
import { PnNavigation } from './pn-navigation';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class PageComponent {}

describe('PnNavigation', () => {
  let navigation: PnNavigation;
  let router: Router;
  const titles: PageTitle[] = [];
  const deleteRefreshToken = vi.fn();
  const endSession = vi.fn(async () => {});

  beforeEach(() => {
    // Emptied in place, because the subscription below pushes into this same array.
    titles.length = 0;
    deleteRefreshToken.mockReset();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'refused', component: PageComponent, canActivate: [() => false] },
          { path: '**', component: PageComponent },
        ]),
        { provide: AccountService, useValue: { deleteRefreshToken } },
        { provide: AuthService, useValue: { endSession } },
        { provide: WINDOW, useValue: { stop: vi.fn() } },
      ],
    });
    navigation = TestBed.inject(PnNavigation);
    router = TestBed.inject(Router);
    TestBed.inject(ContentTitleService).contentTitleChanged$.subscribe((title) => titles.push(title));
    TestBed.inject(Globals).currentUserSettingsVm = userSettings({
      Menu: userMenu({
        MenuItems: [menuItem('/Core', { Children: [menuItem('/Core/Member/Index', { Text: 'People', HelpIconTag: 'h1' })] })],
        NotVisibleItems: [menuItem('/Core/QR', { Text: 'Codes' })],
      }),
    });
  });

  // The first two rows find their menu item by path, without query or dialog. /Core/QR/7 finds the
  // hidden item because it contains /Core/QR. /Core gets an empty title: the search puts an item's
  // children in its place.
  it.each([
    ['/Core/Member/Index?gid=3', '/42/Core/Member/Index?gid=3', 'People', 'h1'],
    ['/Core/Member/Index(modal:ManageMember/5)?gid=3', '/42/Core/Member/Index(modal:ManageMember/5)?gid=3', 'People', 'h1'],
    ['/Core/QR/7', '/42/Core/QR/7', 'Codes', ''],
    ['/Core', '/Core', '', ''],
  ])('opens %s under the church service, with its title from the menu', async (url, opened, headerText, internalId) => {
    const callback = vi.fn();
    // The bracketed part of the second row fills an outlet of its own, which the wildcard route of
    // the primary outlet doesn't match.
    router.resetConfig([{ path: 'ManageMember/:url', outlet: 'modal', component: PageComponent }, ...router.config]);
    await navigation.navigateByUrl(url, callback);
    expect(router.url).toBe(opened);
    expect(titles).toEqual([{ headerText, internalId, isFirstLoad: false }]);
    expect(callback).toHaveBeenCalledOnce();
  });

  // The address has to reach the router without a service id, or the wildcard route would open it.
  it('keeps title and callback to itself when a guard refuses the page', async () => {
    const callback = vi.fn();
    await navigation.navigateByUrl('/refused', callback);
    expect([titles.length, callback.mock.calls.length]).toEqual([0, 0]);
  });

  it('changes the query of the current page in place', async () => {
    await navigation.navigateByUrl('/Core/Member/Index?gid=3&aId=1');
    await navigation.updateUrl({ queryParams: { gid: null, day: 2 } });
    expect(router.url).toBe('/42/Core/Member/Index?aId=1&day=2');
  });

  it('leads to the login page once, however many requests are refused, and also when the token cannot be deleted', async () => {
    const answer = new Subject<never>();
    const tellSignedOut = vi.spyOn(navigation, 'tellSignedOut').mockReturnValue();
    deleteRefreshToken.mockReturnValue(answer);
    Object.assign(TestBed.inject(AuthTempValues), { refreshToken: 'r', accessToken: 'a' });
    // 500 is ignored, '401' is read as a number and starts the leaving, and the last 401 finds
    // that under way.
    for (const status of [500, '401', 401]) navigation.navigateToLoginIfNotAuthorized(status);
    expect(deleteRefreshToken.mock.calls).toEqual([['r', 'a']]);
    // The failure is turned into a plain end of the stream, and that end starts the way to the
    // login page.
    answer.error('401 - refused');
    // The faked endSession leaves the settings loaded, so the login address still carries the
    // service id and the sign-out message is due.
    await vi.waitFor(() => expect(router.url).toBe('/42/Account/Login'));
    expect([TestBed.inject(Globals).IsUserFired, endSession.mock.calls.length, tellSignedOut.mock.calls.length]).toEqual([
      true,
      1,
      1,
    ]);
  });
});
