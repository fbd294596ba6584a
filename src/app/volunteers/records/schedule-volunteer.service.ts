import { Injectable } from '@angular/core';
import { BaseApiService } from '@app/core/data/base-api.service';
import type {
  ScheduleRoleCountDto,
  ScheduleVolunteerRolesInfo,
  ScheduleVolunteersDto,
  VolunteersSheetFilterDto,
  VolunteersSheetScheduleDto,
} from './volunteer-records';

const NO_OVERLAY = { displayBlockUI: false };

@Injectable({ providedIn: 'root' })
export class ScheduleVolunteerService extends BaseApiService {
  constructor() {
    super('ScheduleVolunteerService', 'Meetings/ScheduleVolunteer');
  }

  /** With the `scheduleId` 0 the service chooses the occurrence. */
  getScheduleVolunteers(eventId: number, scheduleId: number) {
    return this.getResultData<ScheduleVolunteersDto | null>('GetScheduleVolunteers', { eventId, scheduleId }, NO_OVERLAY);
  }

  getNextScheduleVolunteers(scheduleId: number) {
    return this.getResultData<ScheduleVolunteerRolesInfo | null>('GetNextScheduleVolunteers', { scheduleId }, NO_OVERLAY);
  }

  getPreviousScheduleVolunteers(scheduleId: number) {
    return this.getResultData<ScheduleVolunteerRolesInfo | null>('GetPreviousScheduleVolunteers', { scheduleId }, NO_OVERLAY);
  }

  updateScheduleEventVolunteerRole(dto: ScheduleRoleCountDto) {
    return this.postResult('UpdateScheduleEventVolunteerRole', dto, NO_OVERLAY);
  }

  getVolunteersSheet(filter: VolunteersSheetFilterDto) {
    return this.getResultData<VolunteersSheetScheduleDto[] | null>('GetVolunteersSheet', { ...filter }, NO_OVERLAY);
  }

  exportVolunteersSheet(filter: VolunteersSheetFilterDto): void {
    this.donwloadFile('ExportVolunteersSheet', filter);
  }
}
