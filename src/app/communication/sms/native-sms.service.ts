import { inject, Injectable } from '@angular/core';
import { catchError, firstValueFrom, fromEvent, map, merge, of, timeout } from 'rxjs';
import { leadsAway } from '@app/core/layers/before-unload';
import { Utility } from '@app/core/native/device-groups';
import { WINDOW } from '@app/core/settings/window';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';

/** Within this time the messaging app has come up. */
const COMES_UP_WITHIN = 3000;

/** Hands a text to the phone's own messaging app. The phone shell passes an "sms:" address on to the system. */
@Injectable({ providedIn: 'root' })
export class NativeSmsService {
  private readonly window = inject(WINDOW);
  private readonly texts = inject(TranslateService);

  /** False, and told, when no app takes the text, as on a tablet that has none, or when there is no number to write to. */
  async send(numbers: string | readonly string[], message: string): Promise<boolean> {
    // A stored number must not bring more fields into the address.
    const to = [numbers]
      .flat()
      .map((number) => number.replace(/[^\d+]/g, ''))
      .filter(Boolean)
      .join(',');
    const isTaken = !!to && (await this.open(to, encodeURIComponent(message)));
    if (!isTaken)
      new NotificationsUtility().showMessage(this.texts.instant('messagePage.newMessageModal.composerFailed'), 'error');
    return isTaken;
  }

  /** The system tells nobody whether an app has opened, but then this program is no longer in front. */
  private open(to: string, body: string): Promise<boolean> {
    const isCovered = merge(fromEvent(this.window, 'blur'), fromEvent(this.window.document, 'visibilitychange')).pipe(
      map(() => true),
      timeout(COMES_UP_WITHIN),
      catchError(() => of(false)),
    );
    const answer = firstValueFrom(isCovered);
    leadsAway();
    this.window.location.assign(Utility.isIOS ? `sms:/open?addresses=${to}&body=${body}` : `sms:${to}?body=${body}`);
    return answer;
  }
}
