import { Directive, Input } from '@angular/core';
import type { Channel } from '@app/shared/dialogs/message-channels';
import { SendDirective } from './send-directive';

/** An entry for each way to write: `@for (channel of channels; track channel) { <ng-template [sendBy]="channel">…` */
@Directive({ selector: 'ng-template[sendBy]' })
export class SendByDirective extends SendDirective {
  @Input({ required: true, alias: 'sendBy' }) channel!: Channel;
}
