/*
 * Runs Globals with a real injector and checks what its setters and clear() leave behind. The
 * church's settings go in first, the user's settings lie over them, and clear() brings the
 * church's values back. Some results are read from Globals itself, others where its setters write
 * them: the root element's style, local storage and the permission holders. Each test gets a new
 * Globals, but the document and local storage are shared by the whole file.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, RouterState } from '@angular/router';
import { PermissionService } from '../permissions/permission.service';
import { applicationSettings, granted, userMenu, userSettings } from '../testing/records';
import { AppRefreshRequest, Globals } from './globals';
import type { UserRegistrationSettings } from './member-fields';

/**
 * Reads the inline style of the root element, which outlives a test, so a test sets a colour
 * before it reads one.
 */
const shownColor = () => document.documentElement.style.getPropertyValue('--primary-hex');

describe('Globals', () => {
  let globals: Globals;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    globals = TestBed.inject(Globals);
  });

  // Without a user, colour and first weekday fall back to the church's, while the people count
  // falls to 0 because only the user's menu carries it. The stored value has inner quotes since
  // the store writes JSON.
  it('shows the user in the church colour, and the church again after the sign-out', () => {
    globals.ApplicationSettings = applicationSettings({ Color: '#112233', FirstDayOfTheWeek: 0 });
    globals.currentUserSettingsVm = userSettings({
      Color: '#445566',
      FirstDayOfTheWeek: 1,
      Menu: userMenu({ CurrentMembersCount: 9 }),
    });
    expect([shownColor(), globals.firstDayOfTheWeek, globals.CurrentMembersCount]).toEqual(['#445566', 1, 9]);
    globals.clear();
    expect([shownColor(), globals.firstDayOfTheWeek, globals.CurrentMembersCount]).toEqual(['#112233', 0, 0]);
    expect(localStorage.getItem('branded_color')).toBe('"#112233"');
  });

  // An empty string passes the `??` in the setter and is replaced only by the `||` in
  // updateAppColor. The first church's colour must not stay on.
  it('returns to the default colour for a church without one', () => {
    globals.ApplicationSettings = applicationSettings({ Color: '#112233' });
    globals.ApplicationSettings = applicationSettings({ Color: '' });
    expect(shownColor()).toBe(globals.defaultAppPrimaryColor);
  });

  // The holders are fetched once and read again after the change, so the update has to reach the
  // object that callers already hold. Going from id 1 to 2 is enough to drop the profile rights,
  // even without a sign-out in between.
  it('keeps nothing of one user for the next', () => {
    const rights = TestBed.inject(PermissionService).holders;
    globals.currentUserSettingsVm = userSettings({
      CurrentLoggedInUserId: 1,
      LightSecurityPermissions: granted('members/delete'),
    });
    globals.myProfileFieldsPermissionsViewModel = {} as never;
    localStorage.setItem('userMemberAccessStatus', 'true');
    expect(rights.members.delete).toBe(true);

    globals.currentUserSettingsVm = userSettings({ CurrentLoggedInUserId: 2 });
    expect(rights.members.delete).toBe(false);
    expect(globals.myProfileFieldsPermissionsViewModel).toBeNull();

    globals.clear();
    expect(localStorage.getItem('userMemberAccessStatus')).toBeNull();
  });

  // The rows cover a route that gains the id, one that already starts with /42 and must not get it
  // twice, and a call without arguments, whose null route stands for the current page.
  it.each([
    [['/Core/Dashboard', null, '42'], { route: '/42/Core/Dashboard', churchServiceId: '42', needRedirect: true }],
    [['/42/Core/Dashboard', null, '42', false], { route: '/42/Core/Dashboard', churchServiceId: '42', needRedirect: false }],
    [[], { route: null, churchServiceId: null, needRedirect: true }],
  ])('asks the layouts to reload: %j', (request, announced) => {
    const heard: AppRefreshRequest[] = [];
    // The subject replays nothing, so the subscription has to come before the call.
    globals.refreshAppAnnounced$.subscribe((refresh) => heard.push(refresh));
    globals.reloadApp(...(request as Parameters<Globals['reloadApp']>));
    expect(heard).toEqual([{ callBack: null, ...announced }]);
  });

  // Nobody is signed in, so the registration page has to decide: the address alone gives false,
  // and address and setting together give true.
  it('takes a visitor for a member only on a registration page that the church designed itself', () => {
    vi.spyOn(TestBed.inject(Router), 'routerState', 'get').mockReturnValue({ snapshot: { url: '/en/Register' } } as RouterState);
    expect(globals.memberAccess).toBe(false);
    globals.UserRegistrationSettingsVm = { IsCustomRegistrationEnabled: true } as UserRegistrationSettings;
    expect(globals.memberAccess).toBe(true);
  });
});
