import { inject, Injectable } from '@angular/core';
import { filter, map, Observable, of, tap } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { isAccepted, JsonActionResult } from '@app/core/data/json-action-result';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { ModalCommunication } from '../dialogs/modal-communication';
import { Occurrence } from './occurrence';

/** Which lists reload after a change, by the page that is shown; the first part that the address holds counts. */
const LISTENERS: readonly (readonly [page: string, announcers: readonly (keyof ModalCommunication)[]])[] = [
  ['EventDetails', ['announceEventUpdated', 'announceEventInstancesUpdated']],
  ['Instances', ['announceEventInstancesUpdated']],
  ['/event/', ['announceEventInstancesUpdated']],
  ['Dashboard', ['announceEventInstancesUpdatedFromDashboard']],
];

interface StoredIds {
  scheduleId: number;
  scrambledScheduleId: string;
}

/** What the service does for a single occurrence. */
@Injectable({ providedIn: 'root' })
export class OccurrenceService extends BaseApiService {
  private readonly location = inject(LocationUtility);
  private readonly hub = inject(ModalCommunication);

  constructor() {
    super('OccurrenceService', 'Meetings/Schedule');
  }

  toggleScheduleBooking(occurrence: Occurrence): Observable<JsonActionResult> {
    return this.change('ToggleScheduleBooking', occurrence);
  }

  toggleScheduleDaysRestrictions(occurrence: Occurrence): Observable<JsonActionResult> {
    return this.change('ToggleScheduleDaysRestrictions', occurrence);
  }

  /** Stores the occurrence of that day ("YYYY-MM-DD"), unless it is stored already. */
  createScheduleBeforeQuickAttendanceOrBooking(eventId: number, eventInstanceDate: string): Observable<StoredIds | null> {
    const method = `CreateScheduleBeforeQuickAttendanceOrBooking/${eventId}`;
    return this.changeByGet<StoredIds | null>(method, { eventInstanceDate }).pipe(map((answer) => answer.ResultData));
  }

  /** Gives an occurrence that exists only through its event's repeat rule a record, and so an address, of its own. */
  ensureStored(occurrence: Occurrence): Observable<Occurrence> {
    if (occurrence.ScheduleId > 0) return of(occurrence);
    return this.createScheduleBeforeQuickAttendanceOrBooking(occurrence.EventId, occurrence.Date.slice(0, 10)).pipe(
      filter((stored): stored is StoredIds => !!stored?.scheduleId),
      map(({ scheduleId, scrambledScheduleId }) =>
        Object.assign(occurrence, { ScheduleId: scheduleId, ScrambledScheduleId: scrambledScheduleId }),
      ),
    );
  }

  /** Tells the lists of the page that is shown to load anew. */
  announceChanged(payload?: unknown): void {
    const announcers = LISTENERS.find(([page]) => this.location.currentUrl.includes(page))?.[1] ?? [];
    announcers.forEach((name) => (this.hub[name] as (payload: unknown) => void)(payload));
  }

  private change(methodName: string, { EventId, ScheduleId, Date }: Occurrence): Observable<JsonActionResult> {
    return this.postResult(methodName, { EventId, ScheduleId, Date }).pipe(
      filter((answer) => isAccepted(answer)),
      tap((result) => this.announceChanged(result.ResultData)),
    );
  }
}
