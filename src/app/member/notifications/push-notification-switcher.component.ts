import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { merge, tap } from 'rxjs';
import { isAccepted } from '@app/core/data/json-action-result';
import { FcmActions, fcmFeature } from '@app/core/push/fcm';
import { FcmService } from '@app/core/push/fcm.service';
import { PushMessagingLoader } from '@app/core/push/push-messaging';
import { environment } from '@app/core/settings/environment';
import { ScreenRequests } from '@app/shared/requests/screen-requests';

/** Push messages on or off for this device. The switch moves at once, and goes back when that came to nothing. */
@Component({
  selector: 'pn-push-notification-switcher',
  imports: [MatSlideToggle, TranslatePipe],
  template: `<mat-slide-toggle [checked]="status" [disabled]="!isOffered" (change)="allowNotification($event.checked)">{{
    'notificationsSettings.allowNotification' | translate
  }}</mat-slide-toggle>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PushNotificationSwitcherComponent {
  protected status = false;
  protected readonly isOffered = environment.isNative || inject(PushMessagingLoader).isOffered;
  private readonly store = inject(Store);
  private readonly push = this.store.selectSignal(fcmFeature.selectFcmState);
  private readonly devices = inject(FcmService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    const outcomes = inject(Actions).pipe(ofType(FcmActions.pushNotificationStatus, FcmActions.fetchError));
    this.requests.listen(merge(this.store.select(fcmFeature.selectPushNotificationStatus), outcomes), () => this.showStored());
  }

  protected allowNotification(isWanted: boolean): void {
    this.status = isWanted;
    if (isWanted) return this.store.dispatch(FcmActions.askToAllowNotification());
    // The device must learn of it even when the page has been left meanwhile.
    const request = this.devices
      .unsubscribe(this.push().token)
      .pipe(tap((answer) => isAccepted(answer) && this.store.dispatch(FcmActions.unsubscribe())));
    this.requests.save(request, undefined, { alongside: true, notSaved: () => this.showStored() });
  }

  private showStored(): void {
    this.status = !!this.push().pushNotificationStatus;
  }
}
