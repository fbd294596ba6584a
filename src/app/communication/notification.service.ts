import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { JsonActionResult } from '@app/core/data/json-action-result';
import { GridDataSource, PaginationFilter } from '@app/shared/table/table-records';

export enum UserNotificationStatus {
  UnRead = 0,
  Read = 1,
  Deleted = 2,
}

export enum UserNotificationUpdateType {
  MarkAll = 1,
  MarkAsRead = 2,
  MarkAsUnread = 3,
}

/** The user's own copy of a notification. */
export interface UserNotificationVm {
  /** Of this copy. */
  Id: number;
  /** Of the notification itself: links and push messages name it. */
  NotificationId: number;
  Title: string;
  /** HTML. */
  Body: string;
  /** A page to open instead of the notification, or empty. */
  Url: string;
  IsSystem: boolean;
  RecipientStatus: UserNotificationStatus;
  Date: string;
  Time: string;
  Attachments: { FileName: string; Path: string; Size: number }[];
}

export interface UserNotificationsPage extends GridDataSource<UserNotificationVm> {
  NotificationsNotReadCount: number;
}

export interface UserNotificationUpdateDto {
  /** 0 with `MarkAll`. */
  Id: number;
  Type: UserNotificationUpdateType;
}

const WITHOUT_OVERLAY = { displayBlockUI: false };

@Injectable({ providedIn: 'root' })
export class NotificationService extends BaseApiService {
  constructor() {
    super('NotificationService', 'Core/Notification');
  }

  getUserNotifications(filter: PaginationFilter, displayBlockUI = false): Observable<UserNotificationsPage> {
    return this.postResultData('GetUserNotifications', filter, { displayBlockUI });
  }

  updateUserNotifications(dto: UserNotificationUpdateDto, displayBlockUI = false): Observable<JsonActionResult> {
    return this.postResult('UpdateUserNotifications', dto, { displayBlockUI });
  }

  deleteUserNotification(id: number): Observable<JsonActionResult> {
    return this.postResult('DeleteUserNotification', id, WITHOUT_OVERLAY);
  }

  deleteUserNotifications(): Observable<JsonActionResult> {
    return this.changeByGet('DeleteUserNotifications', {}, WITHOUT_OVERLAY);
  }
}
