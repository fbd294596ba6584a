import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import type { MemberModel } from './member-model';
import type { MemberVm } from './member-vm';

/** People whom the church keeps apart from its members. */
@Injectable({ providedIn: 'root' })
export class ContactService extends BaseApiService {
  constructor() {
    super('ContactService', 'Core/Contact');
  }

  new(): Observable<MemberVm> {
    return this.getResultData('New');
  }

  get(id: number): Observable<MemberVm> {
    return this.getResultData('Get', { id });
  }

  edit(id: number): Observable<MemberVm> {
    return this.getResultData('Edit', { id });
  }

  /** Answers the new contact's id and name. */
  create(contact: MemberModel): Observable<JsonActionResult<KeyValue<number, string>>> {
    return this.postResult('Create', contact);
  }

  /** On success `ResultData` is the new full name. */
  update(contact: MemberModel): Observable<JsonActionResult<string>> {
    return this.postResult('Update', contact);
  }

  convertContactToMember(id: number): Observable<JsonActionResult> {
    return this.postResult('ConvertContactToMember', id);
  }

  delete(id: number): Observable<JsonActionResult> {
    return this.postResult('Delete', id);
  }
}
