import { Injectable } from '@angular/core';
import { BaseApiService } from '@app/core/data/base-api.service';
import type {
  EventVolunteerRoleDto,
  EventVolunteerRolesDto,
  ReminderSettingDto,
  SetupRoleDto,
  TemplateField,
} from './volunteer-records';

@Injectable({ providedIn: 'root' })
export class VolunteerRoleService extends BaseApiService {
  constructor() {
    super('VolunteerRoleService', 'Meetings/VolunteerRole');
  }

  /** Answers the event's roles after the change. */
  setupEventVolunteerRole(dto: SetupRoleDto) {
    return this.postResult<EventVolunteerRoleDto[]>('SetupEventVolunteerRole', dto);
  }

  getEventVolunteerRoles(eventId: number) {
    return this.getResultData<EventVolunteerRolesDto | null>('GetEventVolunteerRoles', { eventId });
  }

  getReminderTemplateFields() {
    return this.getResultData<TemplateField[] | null>('GetReminderTemplateFields');
  }

  getReminder(scheduleVolunteerRoleId: number) {
    return this.getResultData<ReminderSettingDto | null>('GetReminder', { scheduleVolunteerRoleId });
  }

  saveReminder(dto: ReminderSettingDto) {
    return this.postResult('SaveReminder', dto);
  }
}
