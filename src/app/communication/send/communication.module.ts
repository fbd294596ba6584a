import { NgModule } from '@angular/core';
import { SendEmailDirective } from './send-email.directive';
import { SendNotificationDirective } from './send-notification.directive';
import { SendSmsDirective } from './send-sms.directive';

const directives = [SendEmailDirective, SendSmsDirective, SendNotificationDirective];

/** The three send directives; their dialogs load on the first click. */
@NgModule({ imports: directives, exports: directives })
export class CommunicationModule {}
