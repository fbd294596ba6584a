import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { NotificationContentDialogModule } from '@app/reports/screens';
import { NotificationsComponent } from './notifications.component';

@NgModule({
  imports: [NotificationContentDialogModule, RouterModule.forChild([{ path: '', component: NotificationsComponent }])],
})
export class NotificationsModule {}
