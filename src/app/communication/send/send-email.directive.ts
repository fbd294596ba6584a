import { Directive, Input } from '@angular/core';
import { channelOf } from '@app/shared/dialogs/message-channels';
import { SendDirective } from './send-directive';

@Directive({ selector: 'ng-template[sendEmail]' })
export class SendEmailDirective extends SendDirective {
  protected readonly channel = channelOf('email');
  private opensDialog = true;

  /** With any value: the control is shown to who may send e-mails, and the page handles its click. */
  @Input() set permissionOnly(_: unknown) {
    this.opensDialog = false;
  }

  protected override clicked(): void {
    if (this.opensDialog) super.clicked();
  }
}
