import { inject, Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { SILENT, WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { ArchiveOption } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import type { MemberDashboardVm, MemberMeetingInfo, MemberNoteDto, MemberScheduleItem } from './member-dashboard';

type Params = Record<string, unknown>;

const { Member } = Actions.Core;
const { Schedule } = Actions.Meeting;

/** One person's dashboard and what is done with the record from there. */
@Injectable({ providedIn: 'root' })
export class MemberDashboardService extends BaseApiService {
  private readonly globals = inject(Globals);

  constructor() {
    super('MemberDashboardService', '');
  }

  addMemberNote(note: { MemberId: number; Note: string; IsPrivate: boolean }): Observable<JsonActionResult> {
    return this.postResult(Member.addNewMemberNoteUrl, note);
  }

  editMemberNote(id: number): Observable<MemberNoteDto | null> {
    return this.getResultData(`${Member.editMemberNoteUrl}/${id}`);
  }

  updateMemberNote(note: MemberNoteDto): Observable<JsonActionResult> {
    return this.postResult(Member.updateMemberNoteUrl, note);
  }

  deleteMemberNote(id: number): Observable<JsonActionResult> {
    return this.postResult(`${Member.deleteMemberNoteUrl}/${id}`, null);
  }

  listMemberNotess(memberId: number): Observable<MemberNoteDto[] | null> {
    return this.getResultData(Member.listMembersNotesUrl, { memberId }, WITHOUT_OVERLAY);
  }

  deleteMember(id: number): Observable<JsonActionResult> {
    return this.postResult(`${Member.memberDeletePageUrl}/${id}`, null, WITHOUT_OVERLAY);
  }

  removeMember(id: number): Observable<JsonActionResult> {
    return this.postResult(`${Member.memberRemovePageUrl}/${id}`, null, WITHOUT_OVERLAY);
  }

  getMemberDashboard(id: number): Observable<MemberDashboardVm | null> {
    return this.getResultData(
      this.globals.memberAccess ? Member.profileDashboardUrl : Member.getMemberDashboardUrl,
      { id },
      SILENT,
    );
  }

  getConfessionPartial(memberId: number): Observable<unknown> {
    return this.getResultData(`${Member.controllerName}/ConfessionPartial`, { memberId }, WITHOUT_OVERLAY);
  }

  getMemberMeetingInfo(params: Params): Observable<MemberMeetingInfo | null> {
    return this.getResultData(Member.getMemberMeetingsInfoUrl, params, WITHOUT_OVERLAY);
  }

  getMemberConfessionInfo<Summary>(memberId: number): Observable<Summary | null> {
    return this.getResultData(Member.getMemberConfessionInfoUrl, { memberId }, WITHOUT_OVERLAY);
  }

  listMemberSchedules(params: Params): Observable<MemberScheduleItem[] | null> {
    return this.getResultData(Schedule.listMemberSchedulesUrl, params);
  }

  exportMemberSchedules(params: Params): Subscription {
    return this.donwloadFile(Schedule.exportMemberSchedulesUrl, params);
  }

  toggleArchiveMember(dto: { Id: number; Option: ArchiveOption }): Observable<JsonActionResult> {
    return this.postResult(Member.toggleArchiveMemberUrl, dto, WITHOUT_OVERLAY);
  }

  restoreDeletedMember(id: number): Observable<JsonActionResult> {
    return this.postResult(`${Member.restoreDeletedMember}/${id}`, null);
  }

  listConfessionForUser<List>(params: Params): Observable<List | null> {
    return this.getResultData('Confessions/Confession/ListConfessionForUser', params);
  }
}
