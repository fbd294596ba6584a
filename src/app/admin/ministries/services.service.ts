import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { MinistryDto, MinistryViewModel, UserChurchServices } from '../records/ministry';

/** The user's church services, and their ministries one by one. */
@Injectable({ providedIn: 'root' })
export class ServicesService extends BaseApiService {
  private readonly auth = inject(AuthService);

  constructor() {
    super('ServicesService', 'Account');
  }

  addUpdateMinistry(ministry: MinistryDto): Observable<JsonActionResult> {
    return this.postResult('AddUpdateMinistry', ministry);
  }

  /** With an id, the tree as seen from that church service. */
  getAllUserChurchServices(serviceId?: string): Observable<UserChurchServices | null> {
    return this.getResultData('GetAllUserChurchServices', {}, { headers: this.auth.getChurchServiceHeader(serviceId) });
  }

  getNewMinistryViewModel(): Observable<MinistryViewModel | null> {
    return this.getResultData('GetNewMinistryViewModel');
  }

  editMinistry(ministryId: string, displayBlockUI = false): Observable<MinistryViewModel | null> {
    return this.getResultData('EditMinistry', { ministryId }, { displayBlockUI });
  }
}
