import { Directive } from '@angular/core';
import { channelOf, mayWriteBy } from '@app/shared/dialogs/message-channels';
import { SendDirective } from './send-directive';

@Directive({ selector: 'ng-template[sendSms]', exportAs: 'sendSms' })
export class SendSmsDirective extends SendDirective {
  protected readonly channel = channelOf('sms');

  get allowSendSms(): boolean {
    return mayWriteBy(this.channel, this.rights);
  }
}
