import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { NotificationSettingDto, UserNotificationSettingsVm } from '../records/notification-settings';

@Injectable({ providedIn: 'root' })
export class NotificationSettingService extends BaseApiService {
  constructor() {
    super('NotificationSettingService', 'Core/NotificationSetting');
  }

  getUserNotificationSettings(): Observable<UserNotificationSettingsVm | null> {
    return this.getResultData('GetUserNotificationSettings');
  }

  saveUserNotificationSettings(list: NotificationSettingDto[]): Observable<JsonActionResult<NotificationSettingDto[]>> {
    return this.postResult('SaveUserNotificationSettings', list);
  }
}
