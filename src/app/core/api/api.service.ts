import { Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { BaseApiService } from '../data/base-api.service';
import type { JsonActionResult } from '../data/json-action-result';
import { WITHOUT_OVERLAY } from '../data/request-flags';

/** For screens that know the whole path of a method, controller included. */
@Injectable({ providedIn: 'root' })
export class ApiService extends BaseApiService {
  constructor() {
    super('ApiService', '');
  }

  getData<Data = unknown>(methodPath: string, params: Record<string, any>): Observable<JsonActionResult<Data>> {
    return this.getResult(methodPath, params, WITHOUT_OVERLAY);
  }

  postData<Data = unknown>(methodPath: string, body: unknown): Observable<Data> {
    return this.postResultData(methodPath, body, WITHOUT_OVERLAY);
  }

  exportFile(methodPath: string, body: unknown = null): Subscription {
    return this.donwloadFile(methodPath, body);
  }
}
