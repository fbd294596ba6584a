import { inject, Injectable } from '@angular/core';
import { Utility } from '@app/core/native/device-groups';
import { WINDOW } from '@app/core/settings/window';

/** Hands a text to the phone's own messaging app. The phone shell passes an "sms:" address on to the system. */
@Injectable({ providedIn: 'root' })
export class NativeSmsService {
  private readonly window = inject(WINDOW);

  /** Fails when there is no number to write to. */
  async send(numbers: string | readonly string[], message: string): Promise<void> {
    // A stored number must not bring more fields into the address.
    const to = [numbers]
      .flat()
      .map((number) => number.replace(/[^\d+]/g, ''))
      .filter(Boolean)
      .join(',');
    if (!to) throw new Error('There is no number to write to.');
    const body = encodeURIComponent(message);
    this.window.location.assign(Utility.isIOS ? `sms:/open?addresses=${to}&body=${body}` : `sms:${to}?body=${body}`);
  }
}
