/*
 * Lists the log of event registrations page by page and exports the same log as a spreadsheet.
 * Both methods start from entries, which reads the sent filter and narrows what the caller may
 * see, and both build their rows with rowMaker. The list turns just the records of one page into
 * rows, while the export makes cells out of the rows. Access is narrowed twice on the way:
 * visibleEntries decides on entries and people, rowMaker on ids and contact fields.
 */
import { RoleType } from '@app/core/enums/enums';
import type { EventsRegistrationLogFilterDto, RegistrationLogItem } from '@app/reports/logs/log-records';
import { users } from '../account/records';
import { Call } from '../framework/call';
import { unpaged } from '../framework/lists';
import { Controller, download, post } from '../framework/method';
import * as is from '../framework/schema';
import { amountCell, dayCell, momentCell } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { nameById } from '../people/names';
import { registrationLog, RegistrationLogEntry, RegistrationLogStatus } from './registration-log';
import { mayReportAttendance } from './report-links';
import { headings, isWithin, newestFirst, pageOf, SheetColumn, sheetOf } from './rows';

const TITLE: Text = { en: 'Events Registration Log', ar: 'سجل الحجوزات' };

/**
 * A status without a name here does not fail: rowMaker gives its row an empty StatusString.
 */
const statusNames: Partial<Record<RegistrationLogStatus, Text>> = {
  [RegistrationLogStatus.Registered]: { en: 'Registered', ar: 'تم الحجز' },
  [RegistrationLogStatus.Cancelled]: { en: 'Cancelled', ar: 'تم الإلغاء' },
  [RegistrationLogStatus.PaymentUpdated]: { en: 'Payment Updated', ar: 'تم تحديث الدفع' },
};

/**
 * The cells read finished rows, not log entries, so the sheet can hold nothing that rowMaker has
 * held back. Two people share one cell, as "A; B".
 */
const columns: SheetColumn<RegistrationLogItem>[] = [
  [{ en: 'Registration ID', ar: 'رقم الحجز' }, (row) => row.RegistrationId],
  [{ en: 'Event', ar: 'الحدث' }, (row) => row.EventName],
  [{ en: 'Event Date', ar: 'تاريخ الحدث' }, (row) => dayCell(row.EventDate)],
  [headings.date, (row) => momentCell(row.Date)],
  [headings.user, (row) => row.User.Value],
  [headings.people, (row) => row.People?.map(({ MemberName }) => MemberName).join('; ')],
  [headings.status, (row) => row.StatusString],
  [{ en: 'Amount', ar: 'المبلغ' }, (row) => amountCell(row.Amount)],
];

/**
 * Paging and Sort are left out because both methods read them from the same call through
 * is.listRequest.
 */
const sentFilter = is.record({
  StartDate: is.day,
  EndDate: is.day,
  UserId: is.id,
  MemberId: is.id,
  Status: is.oneOf(RegistrationLogStatus, RegistrationLogStatus.All),
} satisfies is.FieldsOf<EventsRegistrationLogFilterDto, is.Paging | 'Sort'>);

export const registrationReportMethods: Controller = {
  ListEventsRegistrationLogs: post(mayReportAttendance, (call) =>
    pageOf(entries(call), call.read(is.listRequest), rowMaker(call)),
  ),
  ExportEventsRegistrationLogs: download(mayReportAttendance, (call) =>
    sheetOf(call, TITLE, columns, unpaged(entries(call), call.read(is.listRequest)).Data.map(rowMaker(call))),
  ),
};

function entries(call: Call): Readonly<RegistrationLogEntry>[] {
  const { StartDate, EndDate, UserId, MemberId, Status } = call.read(sentFilter);
  // The filter names a user, but the log keeps the acting person's MemberId, so one is translated
  // into the other. For an unknown user this is undefined, which equals no ChangedById, and the
  // answer is empty instead of unfiltered.
  const authorId = call.store.get(users, UserId)?.MemberId;
  // Visibility comes first, so the MemberId filter searches only the people left in each entry,
  // and a group leader who asks for somebody else's person finds nothing. The sort works in place,
  // but on the new array that filter made.
  return visibleEntries(call)
    .filter((entry) => isWithin(entry.Date, StartDate, EndDate) && (!Status || entry.Status === Status))
    .filter(({ ChangedById }) => !UserId || ChangedById === authorId)
    .filter(({ People }) => !MemberId || People.some((one) => one.MemberId === MemberId))
    .sort(newestFirst);
}

/** A group leader reads the registrations of their own people, and of each only these. */
function visibleEntries(call: Call): Readonly<RegistrationLogEntry>[] {
  const all = call.records(registrationLog);
  if (call.access!.role.RoleType !== RoleType.GroupLeader) return all;
  // Of an entry with three people, one of them the leader's, a copy with that one remains; the
  // entry from call.records keeps its full list. Entries left with nobody are dropped.
  return all
    .map((entry) => ({ ...entry, People: entry.People.filter(({ MemberId }) => call.findPerson(MemberId)) }))
    .filter(({ People }) => People.length > 0);
}

function rowMaker(call: Call) {
  const isReadable = readableFields(call);
  // An id is given only for a person whom this caller can find, otherwise 0. MemberName still
  // comes from the entry as it was logged.
  const openableId = (id: number | null) => call.findPerson(id)?.Id ?? 0;
  return (entry: Readonly<RegistrationLogEntry>): RegistrationLogItem => {
    const { RegistrationId, EventName, EventDate, Date, ChangedById, Amount } = entry;
    const status = statusNames[entry.Status];
    return {
      RegistrationId,
      EventName,
      EventDate,
      Date,
      User: { Key: openableId(ChangedById), Value: nameById(call, ChangedById) },
      People: entry.People.map(({ MemberId, MemberName, MemberMobile, MemberEmail }) => ({
        MemberId: openableId(MemberId),
        MemberName,
        MemberMobile: isReadable('Mobile') ? MemberMobile : null,
        MemberEmail: isReadable('Email') ? MemberEmail : null,
      })),
      StatusString: status ? call.say(status) : '',
      Amount,
    };
  };
}
