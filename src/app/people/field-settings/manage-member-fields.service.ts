import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { SentSection, ServiceMemberFieldsVm } from './field-settings-records';

@Injectable({ providedIn: 'root' })
export class ManageMemberFieldsService extends BaseApiService {
  constructor() {
    super('ManageMemberFieldsService', 'Core/ManageMemberFields');
  }

  getMemberFieldsConfigurations(): Observable<ServiceMemberFieldsVm | null> {
    return this.getResultData('GetServiceMemberFieldsConfigurations');
  }

  updateMemberFieldsConfigurations(sections: SentSection[]): Observable<JsonActionResult<ServiceMemberFieldsVm | null>> {
    return this.postResult('UpdateMemberFieldsConfigurations', sections);
  }
}
