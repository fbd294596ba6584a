import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService, type RequestOptions } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { ConfessionDto, ConfessionNotificationSettingsDto, MemberLastConfessionInfoDto } from './records/confession-records';
import type {
  ConfessionWaitingDto,
  ConfessionWaitingRowDto,
  WaitingAttendDto,
  WaitingListFilterDto,
} from './records/waiting-records';

const { Confessions, confessionsWaiting: Waiting } = Actions.Confession;

/** Saves single confessions and the reminder settings, and keeps the waiting list. */
@Injectable({ providedIn: 'root' })
export class WaitingService extends BaseApiService {
  constructor() {
    super('WaitingService', '');
  }

  createNewConfession(confession: ConfessionDto): Observable<JsonActionResult> {
    return this.postResult(Confessions.createConfessionUrl, confession);
  }

  updateConfession(confession: ConfessionDto): Observable<JsonActionResult> {
    return this.postResult(Confessions.updateConfessionUrl, confession);
  }

  updateConfessionNotificationSettings(settings: ConfessionNotificationSettingsDto): Observable<JsonActionResult> {
    return this.postResult(Confessions.updateConfessionSettingsUrl, settings);
  }

  getConfessionDetails(confessionId: number): Observable<ConfessionDto | null> {
    return this.getResultData(Confessions.getConfessionDetailsUrl, { confessionId });
  }

  /** The summary comes without a result record around it; only a refusal has one. */
  getMemberLastConfessionInfromation(memberId: number): Observable<MemberLastConfessionInfoDto | JsonActionResult> {
    return this.getResult(Confessions.getMemberLastConfessionInfromationUrl, { memberId });
  }

  createConfessionWaiting(entry: ConfessionWaitingDto, options?: RequestOptions): Observable<JsonActionResult> {
    return this.postResult(Waiting.createConfessionWaitingUrl, entry, options);
  }

  updateSequence(currentSeqId: number, isUp: boolean): Observable<JsonActionResult> {
    return this.postResult(`${Waiting.updateSequenceNumberUrl}?currentSeqId=${currentSeqId}&isUp=${isUp}`, null);
  }

  attend(body: WaitingAttendDto): Observable<JsonActionResult> {
    return this.postResult(Waiting.attendUrl, body);
  }

  listConfessionWaiting(
    filter: WaitingListFilterDto,
    options?: RequestOptions,
  ): Observable<GridDataSource<ConfessionWaitingRowDto> | null> {
    return this.getResultData(Waiting.listConfessionWaitingUrl, { ...filter }, options);
  }

  /** Whoever another device has marked as arrived since the row was read stays. */
  deleteConfessionWaiting({ Id, CommingDateTime }: ConfessionWaitingRowDto): Observable<JsonActionResult> {
    return this.postResult(`${Waiting.deleteConfessionWaitingUrl}/${Id}`, { CommingDateTime });
  }

  editConfessionWaiting(id: number): Observable<ConfessionWaitingDto | null> {
    return this.getResultData(Waiting.editConfessionWaitingUrl, { id });
  }

  updateConfessionWaiting(entry: ConfessionWaitingDto): Observable<JsonActionResult> {
    return this.postResult(Waiting.updateConfessionWaitingUrl, entry);
  }
}
