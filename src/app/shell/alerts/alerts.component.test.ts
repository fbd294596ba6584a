import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { playServer } from '@app/core/testing/data-layer';
import { userSettings } from '@app/core/testing/records';
import { AlertsComponent } from './alerts.component';

it('asks for the confirmation of the address on the dashboard, and sends the mail once', async () => {
  const server = playServer(provideTranslateService(), provideRouter([{ path: '**', component: AlertsComponent }]));
  TestBed.inject(Globals).currentUserSettingsVm = userSettings({
    UserEmail: '<i>anna</i>@church.org',
    IsUserEmailConfirmed: false,
  });
  const fixture = TestBed.createComponent(AlertsComponent);
  const { nativeElement: block, componentInstance: alerts } = fixture;
  const notices = async (url: string) => {
    await TestBed.inject(Router).navigateByUrl(url);
    fixture.detectChanges();
    return block.querySelectorAll('[role=alert]').length;
  };

  expect(alerts.model.userEmail).toBe('&lt;i&gt;anna&lt;/i&gt;@church.org');
  expect([await notices('/42/Core/Member'), await notices('/42/Core/Dashboard')]).toEqual([0, 1]);
  block.querySelector('button').click();
  alerts.resendEmailVerification();
  expect(server.requests('ResendEmailVerification').length).toBe(1);
  expect(await notices('/42/Core/Dashboard?again')).toBe(0);
});

it.each([
  ['rejected', 0, 3],
  ['accepted', 1, 1],
])('shows an invitation until it is %s, with its names as plain text', async (_, button, Status) => {
  const server = playServer(provideTranslateService(), provideRouter([{ path: '**', component: AlertsComponent }]));
  const globals = TestBed.inject(Globals);
  globals.currentUserSettingsVm = userSettings({ IsUserEmailConfirmed: true });
  const reload = vi.spyOn(globals, 'reloadApp');
  const texts = TestBed.inject(TranslateService);
  texts.setTranslation('en', { common: { penddingInvitationMessage: '<b>{{inviterName}}</b>' } });
  texts.use('en');
  const fixture = TestBed.createComponent(AlertsComponent);
  const notice = () => {
    fixture.detectChanges();
    return fixture.nativeElement.querySelector('[role=alert]');
  };
  await TestBed.inject(Router).navigateByUrl('/42/Core/Dashboard');
  server.answer('GetCurrentUserPendingInvitation', {
    InviterName: '<i>Anna</i>',
    InvitedChurchServiceName: 'Choir',
    InvitedChurchServiceId: 7,
  });
  expect(notice().querySelector('b').textContent).toBe('<i>Anna</i>');

  for (const isTaken of [false, true]) {
    notice().querySelectorAll('button')[button].click();
    const answer = server.request('AcceptRejectInvitation');
    expect(answer.request.body).toEqual({ ChurchServiceId: 7, Status });
    answer.flush({ Type: 'success', ResultData: isTaken });
    expect([!notice(), reload.mock.calls.length]).toEqual([isTaken, Number(isTaken)]);
  }
});
