import { holdsSubmissions } from '../forms/records';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

interface OfOccurrence extends Stored {
  ChurchServiceId: number;
  EventId: number;
  ScheduleId: number;
}

/** A person, or a guest who is known by a form submission alone. */
export interface Attendee {
  MemberId: number | null;
  SubmissionId: number | null;
}

/** Somebody came. Who was absent has no record. */
export interface Attendance extends OfOccurrence, Attendee {
  CheckinDate: string;
  CheckoutDate: string | null;
  /** Stands on the child's tag and on the parents'. */
  CheckinCode: string;
}

/** The guests of one occurrence who were only counted. */
export interface GuestCount extends OfOccurrence {
  Count: number;
}

/** A check-in that was undone. Whoever comes back gets the same code, since the parents may hold its tag already. */
export interface UndoneCheckIn extends OfOccurrence, Attendee {
  CheckinCode: string;
}

export const attendances = kind<Attendance>('attendance');
personFields(attendances, { MemberId: 'remove' }, { onePer: (one) => one.ScheduleId });
holdsSubmissions((store) => store.all(attendances).flatMap((one) => one.SubmissionId ?? []));

export const undoneCheckIns = kind<UndoneCheckIn>('undoneCheckIn');
personFields(undoneCheckIns, { MemberId: 'remove' }, { onePer: (one) => one.ScheduleId });

export const guestCounts = kind<GuestCount>('guestCount');
