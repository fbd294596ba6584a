import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '@app/core/settings/environment';
import { PushNotificationSwitcherComponent } from './push-notification-switcher.component';

@Component({
  selector: 'app-notification-settings',
  imports: [PushNotificationSwitcherComponent, TranslatePipe],
  template: `
    <h2 class="mt-0">{{ 'notificationsSettings.pageTilte' | translate }}</h2>
    @if (!isNative) {
      <p>{{ 'notificationsSettings.description' | translate }}</p>
    }
    <div class="pn-card"><pn-push-notification-switcher /></div>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotificationSettingsComponent {
  protected readonly isNative = environment.isNative;
}
