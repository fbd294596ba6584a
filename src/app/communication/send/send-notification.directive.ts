import { Directive } from '@angular/core';
import { channelOf } from '@app/shared/dialogs/message-channels';
import { SendDirective } from './send-directive';

@Directive({ selector: 'ng-template[sendNotification]' })
export class SendNotificationDirective extends SendDirective {
  protected readonly channel = channelOf('notification');
}
