import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '../data/base-api.service';

/** A church that the search found near the typed name, or one of a diocese. */
export interface FoundChurch {
  Id: string;
  Name: string;
  PhotoPath: string;
  Address?: string;
}

export interface FindMyChurch {
  /** The searched name is a tenant's. */
  IsTenant: boolean;
  TenantWebUrl: string | null;
  Churches: FoundChurch[];
}

@Injectable({ providedIn: 'root' })
export class ChurchAccessService extends BaseApiService {
  constructor() {
    super('ChurchAccessService', 'Account');
  }

  checkIfChurchNameFound(searchText: string): Observable<FindMyChurch> {
    return this.getResultData('FindMyChurch', { searchText }, { displayBlockUI: false, displayNotification: false });
  }
}
