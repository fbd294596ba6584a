import { Injectable } from '@angular/core';
import { BaseApiService } from '@app/core/data/base-api.service';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type {
  ScheduleRoleCountDto,
  ScheduleVolunteerRolesInfo,
  ScheduleVolunteersDto,
  VolunteersSheetFilterDto,
  VolunteersSheetScheduleDto,
} from './volunteer-records';

@Injectable({ providedIn: 'root' })
export class ScheduleVolunteerService extends BaseApiService {
  constructor() {
    super('ScheduleVolunteerService', 'Meetings/ScheduleVolunteer');
  }

  /** With the `scheduleId` 0 the service chooses the occurrence. */
  getScheduleVolunteers(eventId: number, scheduleId: number) {
    return this.getResultData<ScheduleVolunteersDto | null>('GetScheduleVolunteers', { eventId, scheduleId }, WITHOUT_OVERLAY);
  }

  getNextScheduleVolunteers(scheduleId: number) {
    return this.getResultData<ScheduleVolunteerRolesInfo | null>('GetNextScheduleVolunteers', { scheduleId }, WITHOUT_OVERLAY);
  }

  getPreviousScheduleVolunteers(scheduleId: number) {
    return this.getResultData<ScheduleVolunteerRolesInfo | null>(
      'GetPreviousScheduleVolunteers',
      { scheduleId },
      WITHOUT_OVERLAY,
    );
  }

  updateScheduleEventVolunteerRole(dto: ScheduleRoleCountDto) {
    return this.postResult('UpdateScheduleEventVolunteerRole', dto, WITHOUT_OVERLAY);
  }

  getVolunteersSheet(filter: VolunteersSheetFilterDto) {
    return this.getResultData<VolunteersSheetScheduleDto[] | null>('GetVolunteersSheet', { ...filter }, WITHOUT_OVERLAY);
  }

  exportVolunteersSheet(filter: VolunteersSheetFilterDto): void {
    this.donwloadFile('ExportVolunteersSheet', filter);
  }
}
