/*
 * Lets code built on NgModules use the standalone notification dialog by importing this module,
 * which passes the component on.
 */
import { NgModule } from '@angular/core';
import { NotificationContentDialogComponent } from './notification-content-dialog.component';

@NgModule({ imports: [NotificationContentDialogComponent], exports: [NotificationContentDialogComponent] })
export class NotificationContentDialogModule {}
