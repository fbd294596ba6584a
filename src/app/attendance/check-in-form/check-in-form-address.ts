import { appInjector } from '@app/core/base/app-injector';
import { QueryStrings } from '@app/core/constants/addresses';
import { UrlFactoryService } from '@app/core/services/url-factory.service';

/** Whose page of the form it is. */
export interface FormPerson {
  memberId: number;
  /** Only for somebody without a record. */
  submissionId?: number | null;
  /** For somebody without a record, and for who has left the church since they booked: the service doesn't name them. */
  name?: string;
}

/** Everything that the address of a form's page says. */
export interface FormAddress extends FormPerson {
  formId: string;
  scheduleId: number;
  attendanceComingDate?: string;
  isMultiplePeopleCheckIn?: boolean;
  isNonParticipantsAttendance?: boolean;
  isParticipantsAttendance?: boolean;
  isBookingForm?: boolean;
}

const SUBMISSION_ID = 'submissionId';
const NAME = 'mName';

export function checkInFormUrl(page: FormAddress): string {
  const path = appInjector
    .get(UrlFactoryService)
    .getCheckInFormPageUrl(
      page.formId,
      page.scheduleId,
      page.memberId,
      !!page.isMultiplePeopleCheckIn,
      !!page.isNonParticipantsAttendance,
      !!page.isBookingForm,
      !!page.isParticipantsAttendance,
    );
  const further = [
    [QueryStrings.attendanceComingDate, page.attendanceComingDate],
    [SUBMISSION_ID, page.submissionId],
    [NAME, page.name],
  ] as const;
  return path + further.map(([key, value]) => (value ? `&${key}=${encodeURIComponent(value)}` : '')).join('');
}

export function readFormAddress(url: string): FormAddress {
  const [formId, ...query] = url.split('?');
  const values = new Map([...new URLSearchParams(query.join('?'))].map(([key, value]) => [key.toLowerCase(), value]));
  const read = (key: string) => values.get(key.toLowerCase()) ?? '';
  return {
    formId,
    memberId: Number(read(QueryStrings.memberId)) || 0,
    scheduleId: Number(read(QueryStrings.scheduleId)) || 0,
    submissionId: Number(read(SUBMISSION_ID)) || null,
    name: read(NAME),
    attendanceComingDate: read(QueryStrings.attendanceComingDate),
    isMultiplePeopleCheckIn: !!read(QueryStrings.multiplePeopleCheckIn),
    isNonParticipantsAttendance: !!read(QueryStrings.isNonParticipantsAttendance),
    isParticipantsAttendance: !!read(QueryStrings.isParticipantsAttendance),
    isBookingForm: !!read(QueryStrings.isBookingForm),
  };
}

export function formPersonOf(row: { MemberId: number; SubmissionId: number | null; FullName: string }): FormPerson {
  return { memberId: row.MemberId, submissionId: row.MemberId <= 0 ? row.SubmissionId : null, name: row.FullName };
}
