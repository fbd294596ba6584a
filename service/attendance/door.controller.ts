import { attendeeKey } from '@app/attendance/records/attendee-key';
import { Constants } from '@app/core/constants/constants';
import { AttendeeType } from '@app/core/enums/enums';
import type {
  AttendanceChange,
  AttendeeRow,
  CheckOutChange,
  NonParticipantsAttendanceDto,
  QuickAttendanceVm,
} from '@app/events/records/attendance';
import type { GuestsCountRequest } from '@app/events/records/schedule.service';
import { dateFormats } from '../admin/application-settings';
import { checkInFormId } from '../events/neighbours';
import { dayOf, spanOf } from '../events/occurrences';
import { findSchedule } from '../events/scope';
import { sentEntry } from '../forms/sent-entry';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText, writtenDay } from '../framework/days';
import { Controller, download, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { momentCell, spreadsheet } from '../framework/spreadsheet';
import { groups, Person } from '../people/records';
import { checkInWithForm, NOT_ON_LIST } from './check-in';
import { AttendanceSheet, guestsAt } from './recording';
import { guestCounts } from './records';
import { Expected, rosterAtDoor, rosterOf, staffTakesAttendance } from './roster';
import { attendanceCards, attendeeRows } from './rows';
import { words } from './words';

const { Constructs, Permissions } = Constants.Security;

const mayLook = may(Constructs.ScheduleDates, Permissions.CheckIn, Permissions.ViewAttendance);
const mayCheckIn = may(Constructs.ScheduleDates, Permissions.CheckIn);

const texts = {
  noAttendance: { en: 'No attendance is taken at this event.', ar: 'لا يُسجَّل الحضور في هذا الحدث.' },
  noCheckOut: { en: 'This event has no check-out.', ar: 'لا يُسجَّل الانصراف في هذا الحدث.' },
  notCheckedIn: { en: 'This person is not checked in.', ar: 'لم يُسجَّل حضور هذا الشخص.' },
  oneOccurrence: { en: 'One request serves one date of an event.', ar: 'الطلب الواحد يخص موعدًا واحدًا للحدث.' },
  added: { en: 'Checked in successfully.', ar: 'تم تسجيل الحضور بنجاح.' },
  counted: { en: 'The number of guests was saved.', ar: 'تم حفظ عدد الضيوف.' },
};

const who = { ScheduleId: is.id, MemberId: is.id, SubmissionId: is.orNull(is.id) };
const sentChanges = is.list(
  is.record({ ...who, IsCheckIn: is.flag, FormUserEntryDto: is.orNull(sentEntry) } satisfies is.FieldsOf<AttendanceChange>),
);
const sentCheckOuts = is.list(is.record({ ...who, IsCheckOut: is.flag } satisfies is.FieldsOf<CheckOutChange>));
const sentPeople = is.record({
  ScheduleId: is.id,
  MemberEntries: is.list(is.record({ MemberId: is.id, FormUserEntry: is.orNull(sentEntry) })),
} satisfies is.FieldsOf<NonParticipantsAttendanceDto>);

export const doorController: Controller = {
  ListQuickAttendanceMembers: get(mayLook, (call) => listAtDoor(call, sheetOf(call, call.id))),

  /** A card comes back for everybody who is checked in, and none for an undo. */
  AddOrRemoveAttendance: post(mayCheckIn, (call) => {
    const { sheet, changes } = onList(call, call.read(sentChanges));
    const recorded = changes.flatMap(({ listed, IsCheckIn, FormUserEntryDto }) => {
      if (IsCheckIn) return checkInWithForm(call, sheet, listed, FormUserEntryDto);
      sheet.remove(listed);
      return [];
    });
    return attendanceCards(call, sheet.occurrence, recorded);
  }),

  CheckOut: post(mayCheckIn, (call) => {
    const { sheet, changes } = onList(call, call.read(sentCheckOuts));
    if (!sheet.occurrence.event.IsCheckOutEnabled) throw new Refusal(texts.noCheckOut);
    const recorded = changes.map(({ listed, IsCheckOut }) => {
      const attendance = sheet.of(listed);
      if (!attendance) throw new Refusal(texts.notCheckedIn);
      return sheet.checkOut(attendance, IsCheckOut ? momentText(call.now) : null);
    });
    return attendanceCards(call, sheet.occurrence, recorded);
  }),

  AddNonParticipantsAttendance: post(mayCheckIn, (call) => {
    const { ScheduleId, MemberEntries } = call.read(sentPeople);
    const sheet = sheetToChange(call, ScheduleId);
    if (sheet.occurrence.event.IsBookingEnabled) throw new Refusal(NOT_ON_LIST);
    for (const { MemberId, FormUserEntry } of MemberEntries) {
      checkInWithForm(call, sheet, { MemberId: call.person(MemberId).Id, SubmissionId: null }, FormUserEntry);
    }
    const added = new Set(MemberEntries.map((entry) => entry.MemberId));
    return new Success(rowsOf(call, sheet, added), { message: texts.added });
  }),

  /** Several greeters count at once: what one adds to the number that they saw is added to the number that there is. */
  UpdateUnknownAttendeesCount: post(mayCheckIn, (call) => {
    const sent = call.read(
      is.record({
        ScheduleId: is.id,
        UnknownAttendeesCount: is.integer(),
        CountedFrom: is.orNull(is.integer()),
      } satisfies is.FieldsOf<GuestsCountRequest>),
    );
    const { ChurchServiceId, EventId, Id: ScheduleId } = sheetToChange(call, sent.ScheduleId).occurrence.schedule;
    const others = sent.CountedFrom === null ? 0 : guestsAt(call.store, ScheduleId) - sent.CountedFrom;
    const Count = Math.max(sent.UnknownAttendeesCount + others, 0);
    call.store.removeWhere(guestCounts, (one) => one.ScheduleId === ScheduleId);
    if (Count) call.store.add(guestCounts, { ChurchServiceId, EventId, ScheduleId, Count });
    return new Success(null, { message: texts.counted });
  }),

  ExportQuickAttendanceMembers: download(mayLook, (call) => {
    const { ScheduleId, GroupId, IsAttended } = call.read(is.record({ ScheduleId: is.id, GroupId: is.id, IsAttended: is.flag }));
    const sheet = sheetOf(call, ScheduleId);
    const expected = rosterOf(call, sheet.occurrence, sheet.all);
    const rows = attendeeRows(call, sheet)
      .filter((row) => row.IsAttended || row.BookingId || expected.has(attendeeKey(row)))
      .filter((row) => row.IsAttended === IsAttended && (!GroupId || row.MemberGroups!.includes(GroupId)))
      .sort((a, b) => a.CleanedFullName.localeCompare(b.CleanedFullName));
    const headings = [words.name, words.mobile, ...(IsAttended ? [words.checkIn, words.checkOut] : [words.lastAttended])];
    const times = (row: AttendeeRow) => (IsAttended ? [row.CheckinDate, row.CheckoutDate] : [row.LastAttendanceDateString]);
    const name = `${call.say(IsAttended ? words.attendees : words.absentees)} ${dayOf(sheet.occurrence.StartsOn)}`;
    return spreadsheet(call, name, [
      headings.map((heading) => call.say(heading)),
      ...rows.map((row) => [row.FullName, row.Mobile, ...times(row).map(momentCell)]),
    ]);
  }),
};

/** A person who was made at the door is there. Gives their line of the list. */
export function checkInNewPerson(call: Call, person: Readonly<Person>): AttendeeRow | undefined {
  const { ScheduleId } = call.read(is.record({ ScheduleId: is.id }));
  if (!ScheduleId || !mayCheckIn(call)) return undefined;
  const sheet = sheetToChange(call, ScheduleId);
  checkInWithForm(call, sheet, { MemberId: person.Id, SubmissionId: null }, null);
  return rowsOf(call, sheet, new Set([person.Id]))[0];
}

function rowsOf(call: Call, sheet: AttendanceSheet, personIds: Set<number>): AttendeeRow[] {
  return attendeeRows(call, sheet).filter((row) => personIds.has(row.MemberId));
}

function sheetOf(call: Call, scheduleId: number): AttendanceSheet {
  return new AttendanceSheet(call.store, findSchedule(call, scheduleId, staffTakesAttendance));
}

function sheetToChange(call: Call, scheduleId: number): AttendanceSheet {
  const sheet = sheetOf(call, scheduleId);
  if (sheet.occurrence.event.AttendeeType === AttendeeType.NoAttendee) throw new Refusal(texts.noAttendance);
  return sheet;
}

/** Finds everybody whom the changes name. Somebody who was added at the door leaves the list with an undo, and may come back. */
function onList<Change extends { ScheduleId: number; MemberId: number; SubmissionId: number | null }>(
  call: Call,
  sent: Change[],
) {
  if (new Set(sent.map((change) => change.ScheduleId)).size !== 1) throw new Refusal(texts.oneOccurrence);
  const sheet = sheetToChange(call, sent[0].ScheduleId);
  const roster = rosterAtDoor(call, sheet.occurrence, sheet.all);
  const changes = sent.map((change) => {
    const mayBeAdded = !sheet.occurrence.event.IsBookingEnabled && call.findPerson(change.MemberId);
    const listed: Expected | undefined =
      roster.get(attendeeKey(change)) ?? (mayBeAdded ? { MemberId: change.MemberId, SubmissionId: null } : undefined);
    if (!listed) throw new Refusal(NOT_ON_LIST);
    return { ...change, listed };
  });
  return { sheet, changes };
}

function listAtDoor(call: Call, sheet: AttendanceSheet): QuickAttendanceVm {
  const { event, schedule, Name, StartsOn } = sheet.occurrence;
  const { start, end } = spanOf(sheet.occurrence);
  const rows = attendeeRows(call, sheet);
  const groupIds = new Set(rows.flatMap((row) => row.MemberGroups));
  const present = call.may(Constructs.Groups, Permissions.Read) ? call.records(groups).filter(({ Id }) => groupIds.has(Id)) : [];
  return {
    ScheduleId: schedule.Id,
    ScheduleName: Name,
    ScheduleDateString: writtenDay(dayOf(StartsOn), dateFormats[call.churchService.DateFormatMode]),
    ScheduleStartTimeString: start,
    ScheduleEndTimeString: end,
    Model: rows,
    ScheduleGroups: [{ Key: 0, Value: call.say(words.allGroups) }, ...present.map((one) => ({ Key: one.Id, Value: one.Name }))],
    ShowGroupsInFilter: present.length > 1,
    IsCheckoutEnabled: event.IsCheckOutEnabled,
    CheckInFormId: checkInFormId(call, event),
    IsNameTagEnabled: event.IsNameTagEnabled,
    IsBookingEnabled: event.IsBookingEnabled,
    UnknownAttendees: guestsAt(call.store, schedule.Id),
  };
}
