import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { InitTransferPeopleSetupVm, TransferPeopleSetupGroupDto, TransferPeopleSetupVm } from './transfer-records';

@Injectable({ providedIn: 'root' })
export class TransferPeopleService extends BaseApiService {
  constructor() {
    super('TransferPeopleService', 'Core/TransferPeople');
  }

  initTransferPeopleSetup(): Observable<InitTransferPeopleSetupVm | null> {
    return this.getResultData('InitTransferPeopleSetup');
  }

  getTransferPeopleSetup(): Observable<TransferPeopleSetupVm | null> {
    return this.getResultData('GetTransferPeopleSetup');
  }

  /** `ResultData` is the new rule's id. */
  addTransferPeopleSetupGroup(dto: TransferPeopleSetupGroupDto): Observable<JsonActionResult<number>> {
    return this.postResult('AddTransferPeopleSetupGroup', dto);
  }

  deleteTransferPeopleSetupGroup(id: number): Observable<JsonActionResult> {
    return this.postResult('DeleteTransferPeopleSetupGroup', id);
  }

  /**
   * Runs these rules, and none where there are others by now. Answers at once with `WebWorkerTaskId`; where there is no
   * background worker, without one when the run has ended.
   */
  runTransferPeopleSetup(RuleIds: number[]): Observable<JsonActionResult> {
    const backgroundTask = { condition: () => true, message: 'groupPage.executingTransferInProgress' };
    return this.postResult('RunTransferPeopleSetup', { RuleIds }, { backgroundTask });
  }
}
