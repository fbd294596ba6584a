import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { ChurchServiceSettingsDto, SavedSettings } from '../records/church-service-settings';

@Injectable({ providedIn: 'root' })
export class SettingsService extends BaseApiService {
  constructor() {
    super('SettingsService', 'Core/Settings');
  }

  getChurchServiceSetting(displayBlockUI = false): Observable<ChurchServiceSettingsDto | null> {
    return this.getResultData('GetChurchServiceSetting', {}, { displayBlockUI });
  }

  savechurchServiceSettings(record: ChurchServiceSettingsDto): Observable<JsonActionResult<SavedSettings | null>> {
    return this.postResult('Update', record);
  }

  getSystemTimeZones(): Observable<KeyValue<string, string>[] | null> {
    return this.getResultData('GetSystemTimeZones', {}, WITHOUT_OVERLAY);
  }
}
