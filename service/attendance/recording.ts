import { randomInt } from 'node:crypto';
import { attendeeKey } from '@app/attendance/records/attendee-key';
import type { StoredOccurrence } from '../events/occurrences';
import { momentText } from '../framework/days';
import { Store } from '../framework/store';
import { Attendance, attendances, Attendee, guestCounts, UndoneCheckIn, undoneCheckIns } from './records';

// Nothing here asks who is calling.

/** Without the signs that are easily taken for one another. */
const CODE_SIGNS = 'ACDEFHJKLMNPRTUVWXY34679';
const CODE_LENGTH = 4;

export function attendanceAt(store: Store, scheduleId: number): Readonly<Attendance>[] {
  return store.all(attendances).filter((one) => one.ScheduleId === scheduleId);
}

export function guestsAt(store: Store, scheduleId: number): number {
  return store.find(guestCounts, (one) => one.ScheduleId === scheduleId)?.Count ?? 0;
}

/** The attendance of one occurrence, to read and to change. Keep it for one request: it reads the records once. */
export class AttendanceSheet {
  private readonly present: Map<string, Readonly<Attendance>>;
  private readonly undone: Map<string, Readonly<UndoneCheckIn>>;
  private readonly codes: Set<string>;

  constructor(
    private readonly store: Store,
    readonly occurrence: StoredOccurrence,
  ) {
    const recorded = attendanceAt(store, occurrence.schedule.Id);
    this.present = new Map(recorded.map((one) => [attendeeKey(one), one]));
    const undone = store.all(undoneCheckIns).filter((one) => one.ScheduleId === occurrence.schedule.Id);
    this.undone = new Map(undone.map((one) => [attendeeKey(one), one]));
    this.codes = new Set([...recorded, ...undone].map((one) => one.CheckinCode));
  }

  get all(): Readonly<Attendance>[] {
    return [...this.present.values()];
  }

  of(who: Partial<Attendee>): Readonly<Attendance> | undefined {
    return this.present.get(attendeeKey(who));
  }

  /** Who is there already keeps the first time and code. */
  checkIn(who: Partial<Attendee>, at = momentText(this.store.clock.now)): Readonly<Attendance> {
    const known = this.of(who);
    if (known) return known;
    const { event, schedule } = this.occurrence;
    const MemberId = (who.MemberId ?? 0) > 0 ? who.MemberId! : null;
    const added = this.store.add(attendances, {
      ChurchServiceId: event.ChurchServiceId,
      EventId: event.Id,
      ScheduleId: schedule.Id,
      MemberId,
      SubmissionId: MemberId ? null : (who.SubmissionId ?? null),
      CheckinDate: at,
      CheckoutDate: null,
      CheckinCode: this.undone.get(attendeeKey(who))?.CheckinCode ?? this.newCode(),
    });
    this.present.set(attendeeKey(added), added);
    return added;
  }

  /** Null takes the check-out back; a second check-out keeps the first time. */
  checkOut(attendance: Readonly<Attendance>, at: string | null): Readonly<Attendance> {
    const changed = { ...attendance, CheckoutDate: at && (attendance.CheckoutDate ?? at) };
    this.store.save(attendances, changed);
    this.present.set(attendeeKey(changed), changed);
    return changed;
  }

  remove(who: Partial<Attendee>): void {
    const known = this.of(who);
    if (!known) return;
    const key = attendeeKey(known);
    this.store.remove(attendances, known.Id);
    this.present.delete(key);
    if (this.undone.has(key)) return;
    const { ChurchServiceId, EventId, ScheduleId, MemberId, SubmissionId, CheckinCode } = known;
    const undone = { ChurchServiceId, EventId, ScheduleId, MemberId, SubmissionId, CheckinCode };
    this.undone.set(key, this.store.add(undoneCheckIns, undone));
  }

  /** A child is handed over for its code, so no two at one occurrence are alike. */
  private newCode(): string {
    const code = Array.from({ length: CODE_LENGTH }, () => CODE_SIGNS[randomInt(CODE_SIGNS.length)]).join('');
    if (this.codes.has(code)) return this.newCode();
    this.codes.add(code);
    return code;
  }
}
