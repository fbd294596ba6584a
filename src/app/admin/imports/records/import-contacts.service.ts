import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { ImportContactDto, UploadedContacts } from './import-records';

@Injectable({ providedIn: 'root' })
export class ImportContactsService extends BaseApiService {
  constructor() {
    super('ImportContactsService', 'Core/Import');
  }

  uploadContacts(contacts: ImportContactDto[]): Observable<JsonActionResult<UploadedContacts | null>> {
    return this.postResult('UploadContacts', contacts);
  }

  importContacts(body: { GroupsIds?: number[] }): Observable<JsonActionResult<unknown>> {
    return this.postResult('ImportDataFile', body);
  }
}
