import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '../data/base-api.service';

/** A church that the search found near the typed name, or one of a diocese. */
export interface ChurchSearchItem {
  Id: string;
  Name: string;
  PhotoPath: string;
  Address?: string;
}

export interface FindMyChurchResult {
  /** The searched name is a tenant's. */
  IsTenant: boolean;
  TenantWebUrl: string | null;
  Churches: ChurchSearchItem[];
}

@Injectable({ providedIn: 'root' })
export class ChurchAccessService extends BaseApiService {
  constructor() {
    super('ChurchAccessService', 'Account');
  }

  checkIfChurchNameFound(searchText: string): Observable<FindMyChurchResult> {
    return this.getResultData('FindMyChurch', { searchText }, { displayBlockUI: false, displayNotification: false });
  }
}
