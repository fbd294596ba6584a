/*
 * Reads and changes saved payment methods through the shared API base class. Reading gives the
 * bare data, whereas the changes give the whole `JsonActionResult`, so callers must check that it
 * was accepted before using its data.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type {
  CreatePaymentCustomerDto,
  MemberPaymentSettingDto,
  MemberPaymentsVm,
  VerifyPaymentSettingDto,
} from './payment-records';

/** The signed-in person's saved cards and bank accounts. */
@Injectable({ providedIn: 'root' })
export class MemberPaymentSettingService extends BaseApiService {
  constructor() {
    super('MemberPaymentSettingService', 'MemberPaymentSetting');
  }

  listMemberPayments(): Observable<MemberPaymentsVm> {
    return this.getResultData('ListMemberPayments');
  }

  /**
   * The add dialog calls this through `PaymentAttempts.save`, which after a lost answer may send
   * the same details again with their first token.
   */
  createMemberPaymentSettings(dto: CreatePaymentCustomerDto): Observable<JsonActionResult<MemberPaymentSettingDto>> {
    return this.postResult('CreateMemberPaymentSettings', dto);
  }

  verifyMemberPaymentSettings(dto: VerifyPaymentSettingDto): Observable<JsonActionResult<MemberPaymentSettingDto>> {
    return this.postResult('VerifyMemberPaymentSettings', dto);
  }

  /**
   * Takes the numeric `Id`, not the `ScrambledId` that links use.
   */
  deleteMemberPaymentSettings(id: number): Observable<JsonActionResult> {
    return this.postResult('DeleteMemberPaymentSettings', id);
  }
}
