import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { throwError } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer, settle } from '@app/core/testing/data-layer';
import { userMenu, userSettings } from '@app/core/testing/records';
import { provideTexts } from '@app/core/translate/translation.module';
import { AppRefresh } from './app-refresh';
import { approvalGuard } from './approval.guard';

@Component({ selector: 'pn-any-page', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class AnyPage {
  static built = 0;
  readonly number = ++AnyPage.built;
}

const settingsOf = (CurrentChurchServiceId: string) => userSettings({ CurrentChurchServiceId, Menu: userMenu() });

describe('AppRefresh', () => {
  let server: PlayedServer;
  let globals: Globals;
  let router: Router;

  beforeEach(async () => {
    const pages = ['EmptyPage', '**'].map((path) => ({ path, component: AnyPage, canActivate: [approvalGuard] }));
    const dialogs = { path: '**', component: AnyPage, outlet: 'modal' };
    server = playServer(provideRouter([dialogs, ...pages]), provideTexts(), AppRefresh);
    globals = TestBed.inject(Globals);
    globals.currentUserSettingsVm = settingsOf('1');
    router = TestBed.inject(Router);
    await RouterTestingHarness.create('/1/Core/Group');
    TestBed.inject(AppRefresh);
  });

  it.each([
    ['enters another church service that an address names', settingsOf('2'), '2', '/2/Core/Member'],
    ['goes home from one that the person may not enter', null, '1', '/1/Core/Dashboard'],
  ])('%s', async (_, answer, churchServiceId, page) => {
    void router.navigateByUrl('/2/Core/Member');
    await vi.waitFor(() => expect(router.url).toBe('/EmptyPage'));
    expect(TestBed.inject(Location).path()).toBe('/1/Core/Group');
    server.answer('/2/Account/GetCurrentUserSettings', answer);
    await vi.waitFor(() => expect(router.url).toBe(page));
    expect(globals.currentUserSettingsVm?.CurrentChurchServiceId).toBe(churchServiceId);
  });

  it('learns before the next page opens that somebody was approved', async () => {
    globals.currentUserSettingsVm = { ...settingsOf('1'), IsPendingApproval: true };
    const opened = router.navigateByUrl('/1/Core/Member');
    const question = await vi.waitFor(() => server.request('/1/Account/GetCurrentUserSettings'));
    expect(router.url).toBe('/1/Core/Group');
    question.flush({ Type: 'success', Message: '', ResultData: settingsOf('1') });
    expect(await opened).toBe(true);
    expect(globals.currentUserSettingsVm?.IsPendingApproval).toBeFalsy();
  });

  it("shows the user's own notifications for those of another church service", async () => {
    void router.navigateByUrl('/2/Core/Notifications');
    await vi.waitFor(() => expect(router.url).toBe('/1/Core/Notifications'));
  });

  it('opens what another church publishes without entering that church', async () => {
    await router.navigateByUrl('/2/public/pages/5');
    expect(router.url).toBe('/2/public/pages/5');
    expect(server.requests('GetCurrentUserSettings')).toEqual([]);
  });

  it('leads back to the church whose staff went to a record of another from their notifications', async () => {
    router.setUpLocationChangeListener();
    await router.navigateByUrl('/1/Core/Notifications');
    const enter = async (id: string, page: string) => {
      await vi.waitFor(() => expect(router.url).toBe('/EmptyPage'));
      server.answer(`/${id}/Account/GetCurrentUserSettings`, settingsOf(id));
      await vi.waitFor(() => expect(router.url).toBe(page));
    };
    void router.navigateByUrl('/2/Core/Member');
    await enter('2', '/2/Core/Member');
    TestBed.inject(Location).back();
    await enter('1', '/1/Core/Notifications');
    expect(globals.currentUserSettingsVm?.CurrentChurchServiceId).toBe('1');
  });

  it('builds the open page anew when that is asked for, and otherwise leaves it alone', async () => {
    const rebuilt = async (route?: string) => {
      const before = AnyPage.built;
      globals.reloadApp(route);
      server.answer('/1/Account/GetCurrentUserSettings', settingsOf('1'));
      for (let turn = 0; turn < 5; turn++) await settle();
      expect(router.url).toBe('/1/Core/Group');
      return AnyPage.built > before;
    };
    expect([await rebuilt(), await rebuilt('/Core/Group')]).toEqual([false, true]);
  });

  it('leaves a page its own title when a step back closes a dialog over it', async () => {
    router.setUpLocationChangeListener();
    const titled = vi.spyOn(TestBed.inject(PnNavigation), 'updatePageSetting');
    for (const address of ['/1/Core/Group?gid=5', '/1/Core/Group(modal:Person/7)?gid=5']) await router.navigateByUrl(address);
    TestBed.inject(Location).back();
    await vi.waitFor(() => expect(router.url).toBe('/1/Core/Group?gid=5'));
    expect(titled).not.toHaveBeenCalled();
    TestBed.inject(Location).back();
    await vi.waitFor(() => expect(router.url).toBe('/1/Core/Group'));
    expect(titled).toHaveBeenCalledOnce();
  });

  it('sends gifts to the church that is open, also when its settings fail to come', () => {
    const ApplicationSettings = { GivingChurchServiceId: '1' };
    server.answer('GetUserStateVm', { ApplicationSettings, IsLoggedIn: true });
    expect(globals.ApplicationSettings).toEqual(ApplicationSettings);
    vi.spyOn(TestBed.inject(AuthService), 'getUserStateVm').mockReturnValue(throwError(() => 'Gone'));
    globals.currentUserSettingsVm = settingsOf('2');
    expect(globals.ApplicationSettings?.GivingChurchServiceId).toBe('');
  });

  it('opens a notification without loading the settings again', async () => {
    globals.reloadApp('/1/Core/Notifications?nid=5');
    await vi.waitFor(() => expect(router.url).toBe('/1/Core/Notifications?nid=5'));
    expect(server.requests('GetCurrentUserSettings')).toEqual([]);
  });
});
