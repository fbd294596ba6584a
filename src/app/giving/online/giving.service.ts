import { Injectable } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type {
  ChargeAccountDto,
  ChargeAccountResult,
  GivingPageDto,
  GivingSettingsDto,
  OnlineGivingSettingsDto,
  UpdateRecurringGivingDto,
} from './giving-records';

/** Everything that runs through the church's own account at a payment provider. */
@Injectable({ providedIn: 'root' })
export class GivingService extends BaseApiService {
  constructor() {
    super('GivingService', 'Giving');
  }

  getConnectStripeUrl(): Observable<string | null> {
    return this.changeByGet<string | null>('GetConnectStripeUrl').pipe(map(({ ResultData }) => ResultData));
  }

  connectStripeAccount(code: string): Observable<JsonActionResult> {
    return this.changeByGet('ConnectStripeAccount', { code });
  }

  connectPaypalAccount(businessEmail: string): Observable<JsonActionResult> {
    return this.postResult('ConnectPaypalAccount', businessEmail);
  }

  disconnectAccount(): Observable<JsonActionResult> {
    return this.postResult('DisconnectAccount', null);
  }

  /** Null while the church service takes no gifts online. */
  getInitGivingPage(scrambledServiceId: string | null): Observable<GivingPageDto | null> {
    return this.getResultData('GetInitGivingPage', { scrambledServiceId }, { displayBlockUI: false });
  }

  chargeAccount(dto: ChargeAccountDto): Observable<JsonActionResult<ChargeAccountResult>> {
    return this.postResult('ChargeAccount', dto, { displayBlockUI: false, displayNotification: false });
  }

  getSettings(): Observable<OnlineGivingSettingsDto | null> {
    return this.getResultData('GetOnlineGivingSettings');
  }

  updateOnlineGivingSettings(model: GivingSettingsDto): Observable<JsonActionResult> {
    return this.postResult('UpdateOnlineGivingSettings', model);
  }

  updateOnlineGivingSettingsEnabled(enabled: boolean): Observable<JsonActionResult> {
    return this.postResult('UpdateOnlineGivingSettingsEnabled', enabled);
  }

  cancelRecurringGiving(id: number): Observable<JsonActionResult> {
    return this.postResult('CancelRecurringGiving', id);
  }

  updateRecurringGiving(change: UpdateRecurringGivingDto): Observable<JsonActionResult> {
    return this.postResult('UpdateRecurringGiving', change);
  }
}
