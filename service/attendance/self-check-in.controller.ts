import { attendeeKey } from '@app/attendance/records/attendee-key';
import type { MemberSelfCheckInVm } from '@app/attendance/records/self-check-in';
import type { SelfCheckInDto } from '@app/events/records/attendance';
import { writeCheckInEntry } from '../communication/realtime.controller';
import { spanOf } from '../events/occurrences';
import { callerSees, findSchedule } from '../events/scope';
import { sentEntry } from '../forms/sent-entry';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { Controller, get, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { relativesOf } from '../people/family';
import { checkInWithForm, NOT_ON_LIST } from './check-in';
import { AttendanceSheet } from './recording';
import { isInAudience, namedAt } from './roster';
import { describer } from './rows';

const texts = {
  notOffered: { en: 'This event has no self check-in.', ar: 'التسجيل الذاتي للحضور غير متاح لهذا الحدث.' },
  notNow: { en: 'Check-in is open only while the event takes place.', ar: 'تسجيل الحضور متاح أثناء الحدث فقط.' },
};

const sentCheckIn = is.record({
  ScheduleId: is.id,
  MemberSelfCheckInDtos: is.list(
    is.record({
      MemberId: is.id,
      SubmissionId: is.orNull(is.id),
      Attend: is.flag,
      IsAttendedAlready: is.flag,
      FormUserEntryDto: is.orNull(sentEntry),
    }),
  ),
} satisfies is.FieldsOf<SelfCheckInDto>);

export const selfCheckInController: Controller = {
  ListMemberFamilyForSelfCheckIn: get(signedIn, (call) =>
    familyAt(call, sheetOf(call, call.read(is.record({ scheduleId: is.id })).scheduleId)),
  ),

  SelfCheckIn: post(signedIn, (call) => {
    const { ScheduleId, MemberSelfCheckInDtos } = call.read(sentCheckIn);
    const sheet = sheetOf(call, ScheduleId);
    const { start, end } = spanOf(sheet.occurrence);
    const now = momentText(call.now);
    if (now < start || now > end) throw new Refusal(texts.notNow);
    const family = new Map(familyAt(call, sheet).map((one) => [attendeeKey(one), one]));
    for (const sent of MemberSelfCheckInDtos) {
      const listed = family.get(attendeeKey(sent));
      if (!listed || (sent.Attend && !listed.IsRelated && !listed.IsAttendedAlready)) throw new Refusal(NOT_ON_LIST);
      // Only what the member changed or answered counts: somebody whom a greeter checked in while the dialog was open stays.
      const isAnswered = sent.Attend && sent.FormUserEntryDto;
      if (!isAnswered && (sent.Attend === listed.IsAttendedAlready || (!sent.Attend && !sent.IsAttendedAlready))) continue;
      const date = sent.Attend ? checkInWithForm(call, sheet, listed, sent.FormUserEntryDto).CheckinDate : null;
      if (!sent.Attend) sheet.remove(listed);
      writeCheckInEntry(call, { scheduleId: ScheduleId, memberId: listed.MemberId, isCheckIn: sent.Attend, type: 'in', date });
    }
    return null;
  }),
};

function sheetOf(call: Call, scheduleId: number): AttendanceSheet {
  const occurrence = findSchedule(call, scheduleId, callerSees);
  const isOwnChurch = occurrence.event.ChurchServiceId === call.churchService.Id;
  if (!isOwnChurch || !occurrence.IsSelfCheckInEnabled) throw new Refusal(texts.notOffered);
  return new AttendanceSheet(call.store, occurrence);
}

/** The caller, their family, and the guests on their bookings. */
function familyAt(call: Call, sheet: AttendanceSheet): MemberSelfCheckInVm[] {
  const own = call.ownPerson();
  const family = [own, ...relativesOf(call, own.FamilyId).filter((one) => one.Id !== own.Id && !one.IsArchived)];
  const named = namedAt(call.store, sheet.occurrence);
  const ownNames = named.filter((one) => family.some(({ Id }) => Id === one.MemberId));
  const guests = named.filter((one) => !one.MemberId && one.BookingId && ownNames.some((it) => it.BookingId === one.BookingId));
  const describe = describer(call);
  return [...family.map(({ Id }) => ({ MemberId: Id, SubmissionId: null })), ...guests].map((who) => {
    const { person, name } = describe(who);
    return {
      MemberId: who.MemberId ?? 0,
      SubmissionId: who.SubmissionId,
      MemberName: name,
      FamilyRole: person?.FamilyId ? person.FamilyRole : null,
      IsRelated: !person || isInAudience(sheet.occurrence.event, person) || ownNames.some((one) => one.MemberId === person.Id),
      IsAttendedAlready: !!sheet.of(who),
    };
  });
}
