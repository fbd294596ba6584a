import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideStore } from '@ngrx/store';
import { RoleType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import { userSettings } from '@app/core/testing/records';
import type { MenuComponent } from './menu.component';
import { MenuManager } from './menu.manager';

describe('MenuManager', () => {
  let server: PlayedServer;
  let manager: MenuManager;

  beforeEach(() => {
    localStorage.clear();
    server = playServer(provideStore(), provideRouter([]));
    manager = TestBed.runInInjectionContext(() => new MenuManager({} as MenuComponent));
  });

  it.each([
    ['/Core/Dashboard', '/Core/Dashboard', true],
    ['/Core/Dashboard', '/Core/DashboardOfOthers', false],
    ['/Core/Event', '/Core/EventDetails/3', true],
    ['/Core/Report', '/Core/Report/Birthday', true],
    ['/Core/Report', '/Meetings/Report/Recurring/5', true],
    ['/Core/Report', '/Confessions/Report/ConfessionRate', true],
    ['/Core/Member', '/Core/Report/Birthday', false],
    ['/Core/Contributions/OnlineGiving', '/Core/Contributions/OnlineGiving/Settings', true],
    ['/Confessions/Confession', '/Confessions/SpiritualExercise', true],
    ['/articles', '/articles/add', true],
    ['/Core/Tools', '/Core/Member/Merge', true],
    ['/Core/Member', '/Core/Member/Merge', false],
    ['', '/Core/Report/Birthday', false],
  ])('lights up %s on %s: %s', (item, path, isLit) => {
    expect(manager.isItemOfPage(item, path)).toBe(isLit);
  });

  it('asks for the same view again after a change of view that failed', () => {
    const globals = TestBed.inject(Globals);
    globals.currentUserSettingsVm = userSettings({ SecurityRoleType: RoleType.Manager, IsMemberAccessHasManagerRole: true });
    const held = globals.currentUserSettingsVm;
    for (let attempt = 0; attempt < 2; attempt++) {
      // Whoever is impatient presses twice.
      for (let press = 0; press < 2; press++) manager.switchView(() => expect.unreachable());
      server.answer('switchToMemberAccessView=true', null, { Type: 'error' });
      expect(server.requests('switchToMemberAccessView')).toEqual([]);
    }
    expect(globals.currentUserSettingsVm).toBe(held);
    expect(manager.isFirstSwitchOfView).toBe(true);
  });
});
