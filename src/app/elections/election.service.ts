import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import type { AddressModel } from '@app/people';
import type {
  CandidateStatusChange,
  ElectionDetailsVm,
  ElectionDto,
  ElectionExportFilter,
  ElectionListItemDto,
  ElectionMemberDataVm,
  ElectionSettingsVm,
  ElectionStatusChange,
} from './records/election';

declare module '@app/shared/dialogs/modal-communication' {
  interface FeatureRecords {
    election: ElectionListItemDto[];
  }
}

/** Elections as the staff set them up and follow them. */
@Injectable({ providedIn: 'root' })
export class ElectionService extends BaseApiService {
  constructor() {
    super('ElectionService', 'Core/Election');
  }

  saveElection(election: ElectionDto): Observable<JsonActionResult<ElectionListItemDto[]>> {
    return this.postResult('SaveElection', election);
  }

  listElectionAccountChurches(): Observable<KeyValue<number, string>[] | null> {
    return this.getResultData('ListElectionAccountChurches');
  }

  listElections(): Observable<ElectionListItemDto[] | null> {
    return this.getResultData('ListElections');
  }

  getElectionSettings(id: number): Observable<ElectionSettingsVm | null> {
    return this.getResultData('GetElectionSettings', { id });
  }

  deleteElection(id: number): Observable<JsonActionResult> {
    return this.postResult('DeleteElection', id);
  }

  changeElectionStatus(change: ElectionStatusChange): Observable<JsonActionResult> {
    return this.postResult('ChangeElectionStatus', change);
  }

  getElectionChurches(electionId: number): Observable<KeyValue<number, string>[] | null> {
    return this.getResultData('GetElectionChurches', { electionId });
  }

  getElectionDetails(electionId: number, churchServiceId: number | null): Observable<ElectionDetailsVm | null> {
    return this.getResultData('GetElectionDetails', churchServiceId ? { electionId, churchServiceId } : { electionId });
  }

  getElectionMemberData(memberId: number): Observable<ElectionMemberDataVm<AddressModel> | null> {
    return this.getResultData('GetElectionMemberData', { memberId });
  }

  changeCandidateStatus(change: CandidateStatusChange): Observable<JsonActionResult> {
    return this.postResult('ChangeCandidateStatus', change);
  }

  exportElectors(filter: ElectionExportFilter): void {
    this.donwloadFile('ExportElectors', filter);
  }

  exportNominatedMembers(filter: ElectionExportFilter): void {
    this.donwloadFile('ExportNominatedMembers', filter);
  }

  exportCandidates(filter: ElectionExportFilter): void {
    this.donwloadFile('ExportCandidates', filter);
  }

  exportFinalResult(filter: ElectionExportFilter): void {
    this.donwloadFile('ExportFinalResult', filter);
  }

  exportElectorsStatistics(): void {
    this.donwloadFile('ExportElectorsStatistics');
  }

  exportElectionStatistics(id: number): void {
    this.donwloadFile('ExportElectionStatistics', id);
  }
}
