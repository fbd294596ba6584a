import { Injectable } from '@angular/core';
import { BaseApiService } from '@app/core/data/base-api.service';
import type {
  EmailScheduleVolunteersDto,
  EmailScheduleVolunteersInitDto,
  EmailVolunteersDto,
  EventInstancesDto,
  TemplateField,
} from './volunteer-records';

@Injectable({ providedIn: 'root' })
export class VolunteerEmailService extends BaseApiService {
  constructor() {
    super('VolunteerEmailService', 'Meetings/VolunteerEmail');
  }

  getEmailVolunteerTemplateFields() {
    return this.getResultData<TemplateField[] | null>('GetEmailVolunteerTemplateFields');
  }

  emailVolunteers(dto: EmailVolunteersDto) {
    return this.postResult('EmailVolunteers', dto);
  }

  initEmailScheduleVolunteers(scheduleId: number) {
    return this.getResultData<EmailScheduleVolunteersInitDto | null>('InitEmailScheduleVolunteers', { scheduleId });
  }

  /** The occurrences after the one that is named. */
  getEventInstances(params: { EventId: number; ScheduleId: number; ScheduleDate: string }) {
    return this.getResultData<EventInstancesDto | null>('GetEventInstances', params);
  }

  emailScheduleVolunteers(dto: EmailScheduleVolunteersDto) {
    return this.postResult('EmailScheduleVolunteers', dto);
  }
}
