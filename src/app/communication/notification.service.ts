import { Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { GridDataSource, PaginationFilter } from '@app/shared/table/table-records';
import type {
  CommunicationReportFilterDto,
  PlaceholderField,
  RecipientItem,
  RecipientsFilterDto,
} from './records/communication-records';
import type {
  NotificationContent,
  NotificationFormDto,
  NotificationReportItem,
  UserNotificationsPage,
  UserNotificationUpdateDto,
} from './records/notification-records';

/** Notifications: those that staff send, and those that the signed-in user received. */
@Injectable({ providedIn: 'root' })
export class NotificationService extends BaseApiService {
  constructor() {
    super('NotificationService', 'Core/Notification');
  }

  sendUsersNotification(notification: NotificationFormDto): Observable<JsonActionResult<unknown>> {
    return this.postResult('SendUsersNotification', notification);
  }

  listProfileFieldsForNotifications(): Observable<PlaceholderField[] | null> {
    return this.getResultData('ListProfileFieldsForNotifications');
  }

  listNotification(filter: CommunicationReportFilterDto): Observable<GridDataSource<NotificationReportItem>> {
    return this.getResultData('ListNotifications', { ...filter });
  }

  getNotificationRecipients(filter: RecipientsFilterDto): Observable<GridDataSource<RecipientItem>> {
    return this.getResultData('GetNotificationRecipients', { ...filter });
  }

  getNotification(id: number): Observable<NotificationContent> {
    return this.getResultData('GetNotification', { id });
  }

  exportNotifications(filter: CommunicationReportFilterDto): Subscription {
    return this.donwloadFile('ExportNotifications', filter);
  }

  deleteNotification(Id: number): Observable<JsonActionResult<unknown>> {
    return this.changeByGet('DeleteNotification', { Id });
  }

  getUserNotificationsNotReadCount(): Observable<number> {
    return this.getResultData('GetUserNotificationsNotReadCount', {}, { ...WITHOUT_OVERLAY, isUnasked: true });
  }

  getUserNotifications(filter: PaginationFilter, displayBlockUI = false): Observable<UserNotificationsPage> {
    return this.postResultData('GetUserNotifications', filter, { displayBlockUI });
  }

  updateUserNotifications(dto: UserNotificationUpdateDto, displayBlockUI = false): Observable<JsonActionResult<unknown>> {
    return this.postResult('UpdateUserNotifications', dto, { displayBlockUI });
  }

  deleteUserNotification(id: number): Observable<JsonActionResult<unknown>> {
    return this.postResult('DeleteUserNotification', id, WITHOUT_OVERLAY);
  }

  deleteUserNotifications(): Observable<JsonActionResult<unknown>> {
    return this.changeByGet('DeleteUserNotifications', {}, WITHOUT_OVERLAY);
  }
}
