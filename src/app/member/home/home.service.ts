import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { MemberDashboardCardsVm } from '@app/pages';
import type { MemberAccessHomeVm } from './home-records';

/** What a member's start page shows. */
@Injectable({ providedIn: 'root' })
export class HomeService extends BaseApiService {
  constructor() {
    super('HomeService', 'Member/Home');
  }

  getMemberAccessHome(displayBlockUI: boolean): Observable<MemberAccessHomeVm | null> {
    return this.getResultData('MemberAccessHome', {}, { displayBlockUI });
  }

  /** The cards of a content page as a member sees them; 0 is the start page. */
  getMemberAccessDashboardCards(displayBlockUI: boolean, pageCardId = 0): Observable<MemberDashboardCardsVm | null> {
    return this.getResultData('MemberAccessDashboardCards', { pageCardId }, { displayBlockUI });
  }
}
