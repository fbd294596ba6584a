import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { Globals } from '../state/globals';
import { menuItem, userMenu, userSettings } from '../testing/records';
import { MenuService } from './menu.service';

describe('MenuService', () => {
  let menu: MenuService;
  const shown = async () => (await firstValueFrom(menu.dynamicMenuItems)).map((item) => item.Url);
  const tab = { InTab: true };

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    menu = TestBed.inject(MenuService);
    TestBed.inject(Globals).currentUserSettingsVm = userSettings({
      Menu: userMenu({
        MenuItems: [
          menuItem('/a', tab),
          menuItem('/admin', { Key: 'adminItem' }),
          menuItem('/Core/Notifications', tab),
          menuItem('/b', tab),
          menuItem('/c', tab),
          menuItem('/d'),
        ],
      }),
    });
  });

  it('leaves to the tab bar what that shows, so that every page stays within reach', async () => {
    expect(await shown()).toEqual(['/a', '/Core/Notifications', '/b', '/c', '/d']);
    menu.tabs.menuTabsVisiable$.next(true);
    expect(menu.tabItems.map((item) => item.Url)).toEqual(['/a', '/b', '/c', '/Core/Notifications']);
    expect(await shown()).toEqual(['/d']);
  });

  it('answers from a new menu at once and tells of it', () => {
    const heard: unknown[] = [];
    menu.menuChangedAnnounced$.subscribe((changed) => heard.push(changed));
    const next = userMenu({ MenuItems: [menuItem('/x', { Key: 'usersRolesItem' })] });
    menu.set(next);
    expect([heard, menu.adminItem, menu.usresRolesItem?.Url]).toEqual([[next], undefined, '/x']);
  });
});
