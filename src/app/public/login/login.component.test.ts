import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer, settle } from '@app/core/testing/data-layer';
import { applicationSettings } from '@app/core/testing/records';
import { provideTexts } from '@app/core/translate/translation.module';
import { LoginComponent } from './login.component';

describe('the login page', () => {
  let server: PlayedServer;
  let page: ComponentFixture<LoginComponent>;
  let opened: string[];
  const dispatch = vi.fn();

  afterEach(() => dispatch.mockClear());

  async function open(address = '/'): Promise<void> {
    server = playServer(provideTexts(), { provide: Store, useValue: { dispatch } });
    const router = TestBed.inject(Router);
    router.resetConfig([{ path: '**', children: [] }]);
    await router.navigateByUrl(address);
    opened = [];
    vi.spyOn(router, 'navigateByUrl').mockImplementation(async (url) => opened.push(String(url)) > 0);
    TestBed.inject(Globals).ApplicationSettings = applicationSettings();
    page = TestBed.createComponent(LoginComponent);
    page.detectChanges();
    for (const [name, text] of [
      ['UserName', ' anna@grace.example '],
      ['Password', 'secret'],
    ]) {
      page.componentInstance.model.formModel.getControl(name).setValue(text);
    }
    page.componentInstance.signIn();
  }

  const answer = async (ResultData: unknown, rest = {}) => {
    const { request } = server.answer('Account/Login', ResultData, rest);
    await settle();
    return request.body;
  };
  const Token = JSON.stringify({ access_token: 'a', refresh_token: 'r', expires_in: 60 });

  it.each([
    ['/12/Core/Member?gid=3', '/Core/Member?gid=3', '12'],
    ['articles/x1', 'articles/x1', ''],
    ['', null, null],
  ])('sent here from "%s", the person comes back as %s in church %s', async (from, ReturnUrl, ServiceId) => {
    await open(`/Account/Login${from && `?returnUrl=${encodeURIComponent(from)}`}`);
    expect(await answer(['No'], { Type: 'modelStateError' })).toMatchObject({
      UserName: 'anna@grace.example',
      ReturnUrl,
      ServiceId,
    });
  });

  it.each([
    ['/Core/Dashboard', '/12/Core/Dashboard'],
    ['/Core/EventDetails/125', '/12/Core/EventDetails/125'],
    ['/12/Core/Dashboard', '/12/Core/Dashboard'],
    ['/events/x1', '/events/x1'],
  ])('after signing in, %s opens as %s', async (RedirectAction, expected) => {
    await open();
    await answer({ Token, ChurchServiceId: '12' }, { RedirectAction });
    expect(opened).toEqual([expected]);
    expect(dispatch).toHaveBeenCalledWith({ type: '[FCM] Send token to server after register' });
  });

  it.each([
    [{ Type: 'modelStateError' }, ['Wrong password'], 'Wrong password'],
    [{ Type: 'error', Message: 'Closed today' }, null, 'Closed today'],
    [{ Type: 'attention', Message: 'Confirm your e-mail' }, null, 'Confirm your e-mail'],
  ] as const)('an answer of %o is shown, and the button works again', async (rest, data, text) => {
    await open();
    expect(page.componentInstance.model.disableLoginBtn).toBe(true);
    await answer(data, rest);
    expect(page.componentInstance.model).toMatchObject({ modelStateErrors: [text], disableLoginBtn: false });
  });
});
