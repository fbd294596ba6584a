import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { playServer } from '@app/core/testing/data-layer';
import { userSettings } from '@app/core/testing/records';
import { TranslateService } from '@app/core/translate/translate.service';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { ChatSupportComponent } from './chat-support.component';
import { ChatWindow } from './live-chat';

it('opens the chat for whoever is signed in, and leaves a button that opens it again', () => {
  vi.useFakeTimers();
  const livechat = {
    window: { show: vi.fn(), setPosition: vi.fn() },
    theme: { setColor: vi.fn(), reload: vi.fn() },
    setName: vi.fn(),
    setEmail: vi.fn(),
  };
  Object.assign(window, { $zopim: { livechat } } satisfies ChatWindow);
  playServer(provideTranslateService());
  TestBed.inject(Globals).currentUserSettingsVm = userSettings({ CurrentMemberFullName: 'Anna', UserEmail: 'anna@church.org' });
  TestBed.inject(TranslateService).switchViewDirection(true);
  const fixture = TestBed.createComponent(ChatSupportComponent);
  const button = () => {
    fixture.detectChanges();
    return fixture.nativeElement.querySelector('.pill button');
  };

  TestBed.inject(EventEmitterService).listeners['chatSupport']['start'].next(undefined);
  expect([livechat.setName.mock.lastCall, livechat.setEmail.mock.lastCall]).toEqual([['Anna'], ['anna@church.org']]);
  expect(livechat.window.setPosition).toHaveBeenCalledWith('bl');
  expect(button()).toBeNull();
  vi.advanceTimersByTime(500);
  button().click();
  expect(livechat.window.show).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
