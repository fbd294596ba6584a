export { NotificationContentDialogComponent, type NotificationContentData } from './notification-content-dialog.component';
export { NotificationContentDialogModule } from './notification-content-dialog.module';
