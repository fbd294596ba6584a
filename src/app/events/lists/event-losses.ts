import { inject, Injectable } from '@angular/core';
import dayjs from 'dayjs';
import { forkJoin, from, map, mergeMap, type Observable, of, reduce, switchMap } from 'rxjs';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import type { ConfirmDialogConfig } from '@app/shared/dialogs/dialog-configs';
import { ScheduleVolunteerService } from '@app/volunteers';
import type { EventParticipantsVm } from '../participants/participant-records';
import { EventService } from '../records/event.service';

const [YEARS_BACK, YEARS_AHEAD] = [8, 2];
const MOST_AT_ONCE = 4;

/** The question before dates of an event are deleted: it says what others have recorded on them. */
@Injectable({ providedIn: 'root' })
export class EventLosses {
  private readonly events = inject(EventService);
  private readonly rights = inject(PermissionService).holders.scheduleDates;
  private readonly translate = inject(TranslateService);
  private readonly volunteers = inject(ScheduleVolunteerService);

  /** Without a day, all dates of the event. */
  question(msgKey: string, EventId: number, day?: string): Observable<ConfirmDialogConfig> {
    const [Start, End] = day ? [day, day] : this.range;
    const sheet = this.rights.volunteers ? this.volunteers.getVolunteersSheet({ EventId, Start, End }) : of(null);
    return forkJoin([this.events.getListEventSchedules(EventId, { StartDate: Start, EndDate: End }), sheet]).pipe(
      switchMap(([event, dates]) => {
        const stored = (event?.SchedulesList ?? []).filter(({ ScheduleId }) => ScheduleId > 0);
        const attendance = stored.reduce((sum, { CountOfAttendees }) => sum + CountOfAttendees, 0);
        const volunteers = (dates ?? []).flatMap(({ Roles }) => Roles.flatMap((role) => role.Volunteers ?? [])).length;
        const booked = stored.filter(({ IsBookingEvent }) => IsBookingEvent).map(({ ScheduleId }) => ScheduleId);
        return this.registrations(EventId, booked).pipe(
          map((registrations) => this.words(msgKey, { attendance, registrations, volunteers })),
        );
      }),
    );
  }

  ofCalendar(id: number): Observable<ConfirmDialogConfig> {
    const [StartDate, EndDate] = this.range;
    const question = this.translate.instant('calendar.deleteCalendarConfirmMsg');
    return this.events
      .listEvents({ StartDate, EndDate, CalendarsIds: [id] })
      .pipe(map(({ length: count }) => ({ msg: `${question}<br>${this.translate.instant('calendar.eventsOnIt', { count })}` })));
  }

  private get range(): string[] {
    return [-YEARS_BACK, YEARS_AHEAD].map((years) => dayjs().add(years, 'year').format('YYYY-MM-DD'));
  }

  private registrations(EventId: number, scheduleIds: number[]): Observable<number> {
    const filter = { EventId, ScheduleDate: null, Page: 1, PageSize: 1, SearchText: '' };
    return from(scheduleIds).pipe(
      mergeMap(
        (ScheduleId) => this.events.listEventParticipants<EventParticipantsVm | null>({ ...filter, ScheduleId }),
        MOST_AT_ONCE,
      ),
      reduce((sum, answer) => sum + (answer?.Participants.Total ?? 0), 0),
    );
  }

  private words(msgKey: string, losses: Record<string, number>): ConfirmDialogConfig {
    if (!Object.values(losses).some(Boolean)) return { msgKey };
    return { msg: `${this.translate.instant(msgKey)}<br>${this.translate.instant('events.deletedWithIt', losses)}` };
  }
}
