import type { ImportAttendanceSummaryDto, ImportEventDto } from '@app/admin/imports/records/import-records';
import { Constants } from '@app/core/constants/constants';
import { daysBetween } from '@app/events/repeat/day-number';
import { dateFormats } from '../admin/application-settings';
import { AttendanceSheet } from '../attendance/recording';
import { isInAudience, namedAt, staffTakesAttendance } from '../attendance/roster';
import { dayIn } from '../contributions/choices';
import { dayOf, ensureStored, Occurrence, occurrencesOf, spanOf } from '../events/occurrences';
import { ChurchEvent } from '../events/records';
import { eventsFor, findEvent } from '../events/scope';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, download, get, may } from '../framework/method';
import { postSpreadsheet } from '../framework/read-spreadsheet';
import * as is from '../framework/schema';
import { dayCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { dayReader, plainDigits } from './cells';
import { Directory } from './directory';
import { Fault, Findings, PERSON_HEADINGS, quoted, readSheet, Sheet, swappedDates } from './sheet';
import { UploadShelf } from './uploads';

const { Constructs, Permissions } = Constants.Security;

const ATTENDED = '+';
const ABSENT = ['', '-', '0'];
const MOST_YEARS = 5;

const texts = {
  template: { en: 'Attendance - {name}', ar: 'الحضور - {name}' },
  noRange: {
    en: 'Please choose a start and an end at most {years} years apart.',
    ar: 'من فضلك اختر بداية ونهاية لا يزيد ما بينهما على {years, plural, one{سنة واحدة} two{سنتين} few{# سنوات} many{# سنة} other{# سنة}}.',
  },
  noDays: { en: 'The event does not take place on these days.', ar: 'لا يُقام الحدث في هذه الأيام.' },
  noColumns: {
    en: 'This file has no column with a date as its heading. Please fill in the template and keep its first row.',
    ar: 'لا يحتوي هذا الملف على عمود عنوانه تاريخ. من فضلك املأ النموذج واحتفظ بصفه الأول.',
  },
  future: { en: '{day} (in the future)', ar: '{day} (في المستقبل)' },
  otherMark: {
    en: '{day} (only + counts, but row {row} has "{cell}")',
    ar: '{day} (تُحتسب علامة + فقط، وفي الصف {row} "{cell}")',
  },
  someKnown: {
    en: 'Attendance records imported: {count}. Already there: {known}.',
    ar: 'عدد سجلات الحضور التي تم استيرادها: {count}. موجودة بالفعل: {known}.',
  },
  imported: { en: 'Attendance records imported: {count}.', ar: 'عدد سجلات الحضور التي تم استيرادها: {count}.' },
} satisfies Record<string, Text>;

type Upload = Sheet<keyof typeof PERSON_HEADINGS> & { eventId: number };

const shelf = new UploadShelf<Upload>('attendance');
const mayImport = may(Constructs.Members, Permissions.Import);

export const attendanceImport: Controller = {
  ListAllEvents: get(mayImport, (call): ImportEventDto[] =>
    eventsFor(call, staffTakesAttendance)
      .map(({ Id, Name, Repeat }) => ({ Id, Name, IsRecurrence: !!Repeat }))
      .sort((a, b) => a.Name.localeCompare(b.Name)),
  ),

  ExportTemplate: download(mayImport, (call) => {
    const { EventId, From, To } = call.read(is.record({ EventId: is.id, From: is.day, To: is.day }));
    const event = findEvent(call, EventId, staffTakesAttendance);
    const [from, to] = event.Repeat ? [From, To] : [dayOf(event.StartsOn), dayOf(event.StartsOn)];
    if (!from || !to || daysBetween(from, to) > MOST_YEARS * 366) throw new Refusal(texts.noRange, { years: MOST_YEARS });
    const occurrences = occurrencesOf(call.store, event, from, to);
    if (!occurrences.length) throw new Refusal(texts.noDays);
    const expected = occurrences.flatMap(({ schedule, ...one }) => (schedule ? namedAt(call.store, { ...one, schedule }) : []));
    const expectedIds = new Set(expected.map(({ MemberId }) => MemberId));
    const directory = new Directory(call);
    const listed = directory.everybody.filter((person) => isInAudience(event, person) || expectedIds.has(person.Id));
    const days = [...new Set(occurrences.map(({ StartsOn }) => dayOf(StartsOn)))];
    return spreadsheet(call, call.say(texts.template, { name: event.Name }), [
      [call.say(PERSON_HEADINGS.id), call.say(PERSON_HEADINGS.name), ...days.map(dayCell)],
      ...directory.sorted(listed),
    ]);
  }),

  UploadDataFile: postSpreadsheet(mayImport, (call, sheets) => {
    const event = findEvent(call, call.read(is.record({ id: is.id })).id, staffTakesAttendance);
    const sheet = readSheet(call, sheets, PERSON_HEADINGS, ['name']);
    const dayOfHeading = headingReader(call, sheet.others);
    if (!sheet.others.some(({ heading }) => dayOfHeading(heading))) throw new Refusal(texts.noColumns);
    const others = sheet.others.map((column) => ({ ...column, cells: column.cells.map(plainDigits) }));
    shelf.keep(call, { rows: sheet.rows, others, eventId: event.Id });
    return true;
  }),

  GetImportAttendanceSummary: get(mayImport, (call): ImportAttendanceSummaryDto => {
    const { toStore, InvalidDates, InvalidMembers } = shelf.preview(call, planOf);
    const DatesAndCount = toStore.days.map(({ heldOn, memberIds }) => ({ Key: memberIds.length, Value: dayIn(call, heldOn) }));
    return { CountOfRecords: toStore.count, DatesAndCount, InvalidDates, InvalidMembers };
  }),

  ImportAttendance: get(mayImport, (call) => {
    const { eventId, days, count } = shelf.takeAsPreviewed(call, planOf);
    const event = findEvent(call, eventId, staffTakesAttendance);
    let known = 0;
    for (const { day, memberIds } of days.filter((one) => one.memberIds.length)) {
      const occurrence = ensureStored(call.store, { event, day });
      const sheet = new AttendanceSheet(call.store, occurrence);
      known += memberIds.filter((MemberId) => sheet.of({ MemberId })).length;
      for (const MemberId of memberIds) sheet.checkIn({ MemberId }, spanOf(occurrence).start);
    }
    const values = { count: count - known, known };
    return new Success(values.count, { message: known ? texts.someKnown : texts.imported, values });
  }),
};

function planOf(call: Call, { eventId, rows, others }: Upload) {
  const event = findEvent(call, eventId, staffTakesAttendance);
  const directory = new Directory(call);
  const notFound = new Findings(call);
  const memberIds = rows.map((row, index) => {
    if (!others.some(({ cells }) => cells[index] === ATTENDED)) return undefined;
    const person = directory.find(row);
    if (!(person instanceof Fault)) return person.Id;
    notFound.leaveOut(row.row, person);
    return undefined;
  });

  const dayOfHeading = headingReader(call, others);
  const headings = others.map(({ heading }) => heading);
  const InvalidDates = new Set(swappedDates(call, headings));
  const days = new Map<string, { day: string; heldOn: string; memberIds: number[] }>();
  for (const { heading, cells } of others) {
    const heldOn = dayOfHeading(heading);
    const occurrence = heldOn && occurrenceStartingOn(call, event, heldOn);
    const isMarked = cells.includes(ATTENDED);
    if (!occurrence) {
      // A column of the church's own, such as a remark, is no wrong date.
      if (heldOn || isMarked) InvalidDates.add(heldOn ? dayIn(call, heldOn) : heading);
    } else if (heldOn > call.today) {
      if (isMarked) InvalidDates.add(call.say(texts.future, { day: dayIn(call, heldOn) }));
    } else {
      const odd = cells.findIndex((cell) => cell !== ATTENDED && !ABSENT.includes(cell));
      if (odd >= 0)
        InvalidDates.add(call.say(texts.otherMark, { day: dayIn(call, heldOn), row: rows[odd].row, cell: quoted(cells[odd]) }));
      const present = memberIds.filter((id, index): id is number => !!id && cells[index] === ATTENDED);
      const earlier = days.get(heldOn)?.memberIds ?? [];
      days.set(heldOn, { day: occurrence.day, heldOn, memberIds: [...new Set([...earlier, ...present])] });
    }
  }
  const sorted = [...days.values()].sort((a, b) => a.heldOn.localeCompare(b.heldOn));
  const count = sorted.reduce((sum, day) => sum + day.memberIds.length, 0);
  return { toStore: { eventId, days: sorted, count }, InvalidDates: [...InvalidDates], InvalidMembers: notFound.all };
}

function headingReader(call: Call, columns: readonly { heading: string }[]): (heading: string) => string | undefined {
  const headings = columns.map(({ heading }) => heading);
  return dayReader(headings, dateFormats[call.churchService.DateFormatMode], call.today);
}

/** A moved occurrence counts on the day that it was moved to. */
function occurrenceStartingOn(call: Call, event: Readonly<ChurchEvent>, day: string): Occurrence | undefined {
  return occurrencesOf(call.store, event, day, day).find(({ StartsOn }) => dayOf(StartsOn) === day);
}
