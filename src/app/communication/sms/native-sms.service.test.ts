import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { WINDOW } from '@app/core/settings/window';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { NativeSmsService } from './native-sms.service';

describe('a text from the phone', () => {
  afterEach(() => vi.useRealTimers());

  it.each([
    ['is taken when the messaging app comes up', '571 555 0100', true, true],
    ['is not sent where no app opens', '571 555 0100', false, false],
    ['is not sent without a number', ' - ', true, false],
  ])('%s', async (_, number, comesUp, isTaken) => {
    vi.useFakeTimers();
    const told = vi.spyOn(NotificationsUtility.prototype, 'showMessage').mockReturnValue(undefined as never);
    const assign = vi.fn(() => comesUp && setTimeout(() => phone.dispatchEvent(new Event('blur')), 500));
    const phone = Object.assign(new EventTarget(), { document: new EventTarget(), location: { assign } });
    TestBed.configureTestingModule({ providers: [provideTranslateService(), { provide: WINDOW, useValue: phone }] });
    const answer = TestBed.inject(NativeSmsService).send(number, 'Hello & welcome');
    await vi.advanceTimersByTimeAsync(5000);
    expect(await answer).toBe(isTaken);
    expect(told).toHaveBeenCalledTimes(isTaken ? 0 : 1);
    if (isTaken) expect(assign).toHaveBeenCalledWith('sms:5715550100?body=Hello%20%26%20welcome');
  });
});
