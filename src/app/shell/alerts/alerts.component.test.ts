import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { Globals } from '@app/core/state/globals';
import { playServer } from '@app/core/testing/data-layer';
import { userSettings } from '@app/core/testing/records';
import { provideTranslateService } from '@ngx-translate/core';
import { AlertsComponent } from './alerts.component';

it('asks for the confirmation of the address on the dashboard, and sends the mail once', async () => {
  const server = playServer(provideTranslateService(), provideRouter([{ path: '**', component: AlertsComponent }]));
  TestBed.inject(Globals).currentUserSettingsVm = userSettings({ UserEmail: '<i>anna</i>@church.org', IsUserEmailConfirmed: false });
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
