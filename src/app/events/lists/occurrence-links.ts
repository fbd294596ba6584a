import { inject, Injectable } from '@angular/core';
import { map, Observable, of } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { Actions } from '@app/core/constants/actions';
import { EventPrivacy } from '@app/core/enums/enums';
import { UrlFactoryService } from '@app/core/services/url-factory.service';
import { Globals } from '@app/core/state/globals';
import { Occurrence } from '@app/shared/event-card/occurrence';
import { OccurrenceService } from '@app/shared/event-card/occurrence.service';
import { QrCodeData, selfCheckInCode } from '@app/shared/qr-code/qr-code-data';
import type { OccurrenceCardVm } from '../occurrence-card-vm';
import { MemberEventService } from '../records/member-event.service';

/** Leads to the page of an occurrence, which only a stored one has. */
@Injectable({ providedIn: 'root' })
export class OccurrenceLinks {
  private readonly auth = inject(AuthService);
  private readonly globals = inject(Globals);
  private readonly forStaff = inject(OccurrenceService);
  private readonly forMembers = inject(MemberEventService);
  private readonly urls = inject(UrlFactoryService);

  /** The day tells the dialog which occurrence is meant, so it need not be stored. */
  participantsUrl(card: OccurrenceCardVm): string {
    return this.urls.getEventParticipantsUrl(
      card.EventId,
      card.AttendeeType,
      !!card.IsBookingEvent,
      !!card.IsBookingPerSchedule,
      !!card.IsAllowPayment,
      card.ScheduleId,
      card.Date.slice(0, 10),
    );
  }

  eventPageUrl(scrambledId: string | number): string {
    return `${this.auth.isLoggedIn ? '/event' : '/events'}/${scrambledId}`;
  }

  /** Has the occurrence stored first where it is not; null when the service refuses that. */
  pageOf(occurrence: Pick<Occurrence, 'EventId' | 'ScheduleId' | 'ScrambledScheduleId' | 'Date'>): Observable<string | null> {
    const scrambledId =
      occurrence.ScheduleId > 0
        ? of(occurrence.ScrambledScheduleId)
        : this.store(occurrence.EventId, occurrence.Date.slice(0, 10));
    return scrambledId.pipe(map((id) => (id ? this.eventPageUrl(id) : null)));
  }

  private store(eventId: number, day: string): Observable<string | undefined> {
    return this.globals.memberAccess || !this.auth.isLoggedIn
      ? this.forMembers.createScheduleBeforeBooking(eventId, day).pipe(map((card) => card?.ScrambledScheduleId))
      : this.forStaff.createScheduleBeforeQuickAttendanceOrBooking(eventId, day).pipe(map((ids) => ids?.scrambledScheduleId));
  }
}

/** The code that members scan to check themselves in, with the texts around it. */
export function getSelfCheckQRCodeObj({ EventInstanceScrambledId, Name, DateString }: Occurrence): QrCodeData {
  return {
    value: selfCheckInCode(EventInstanceScrambledId ?? ''),
    desc: Name,
    date: DateString,
    noteKey: 'events.attendance',
    lblKey: 'qrCodeScanDialog.checkInCodeFor',
    modalTitleKey: 'qrCodeScanDialog.checkinQRCode',
    nestedQRTitleKey: 'qrCodeScanDialog.eventQRCode',
  };
}

export function quickAttendanceUrl(scheduleId: number): string {
  return `${Actions.Meeting.Schedule.quickAttendanceContentUrl}/${scheduleId}`;
}

/** What only staff see has no page to pass on. */
export function isShareable(privacy: EventPrivacy): boolean {
  return privacy === EventPrivacy.Public || privacy === EventPrivacy.Members;
}
