import type { AttendanceReportRow, SessionReportRow } from '@app/attendance/records/reports';
import { Constants } from '@app/core/constants/constants';
import { AttendanceTypeFilter, FrequencyType, Gender, ScheduleFilter } from '@app/core/enums/enums';
import { spokenTime } from '../events/occurrence-card';
import { dayOf, occurrencesOfAll } from '../events/occurrences';
import { eventsFor, staffSees } from '../events/scope';
import { Bare, NotAllowed, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { page, unpaged } from '../framework/lists';
import { Controller, download, get, may } from '../framework/method';
import * as is from '../framework/schema';
import { dayCell, spreadsheet } from '../framework/spreadsheet';
import { groupList } from '../people/choice-lists';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { peopleList } from '../people/people-list';
import { people, Person } from '../people/records';
import { cleanName, cleanText } from '../people/search';
import { ratePoints } from '../reports/rates';
import { heldOccurrences, percent } from './held';
import { rosterOf } from './roster';
import { describer } from './rows';
import { words } from './words';

const { Constructs, Permissions } = Constants.Security;
export const mayReport = may(Constructs.ScheduleDates, Permissions.Reports);

const LONGEST_SPAN_IN_YEARS = 20;
const NO_SPAN = { en: 'Choose two days that are at most 20 years apart.', ar: 'اختر يومين لا يزيد ما بينهما على 20 عامًا.' };

const sentFilter = is.record({
  Page: is.listFields.Page,
  PageSize: is.listFields.PageSize,
  TypeFilter: is.oneOf(AttendanceTypeFilter, AttendanceTypeFilter.Absent),
  ScheduleFilter: is.oneOf(ScheduleFilter, ScheduleFilter.Day),
  Day: is.day,
  Month: is.integer(0, 12),
  Year: is.integer(0, 9999),
  FromDate: is.day,
  ToDate: is.day,
  GroupId: is.id,
  MemberGenderFilter: is.oneOf(Gender, Gender.All),
  AreaId: is.id,
  AddressLine: is.text(),
  isLastAttendedChecked: is.flag,
  LastAttendedScheduleDate: is.day,
});

export const reportController: Controller = {
  ListGroupsWithMeeting: get(mayReport, (call) => new Bare(groupChoices(call))),

  ReadAttendanceDataReport: get(mayReport, (call) => {
    const describe = describer(call);
    const { Data, ...totals } = page(reportedPeople(call), call.read(sentFilter));
    const rows = Data.map(({ person, count, expected, lastDay }): AttendanceReportRow => {
      const { name, photo, mobile, email } = describe({ MemberId: person.Id, SubmissionId: null });
      return {
        MemberId: person.Id,
        MemberFullName: name,
        PhotoPath: photo,
        MemberMobile: mobile,
        MemberEmail: email,
        LastAttendedScheduleDay: lastDay,
        UserAttendanceCount: count,
        Rating: `${percent(count, expected)}%`,
      };
    });
    return { ...totals, Data: rows };
  }),

  AttendanceDataReportActions: peopleList((call) => {
    if (!mayReport(call)) throw new NotAllowed();
    return reportedPeople(call).map(({ person }) => person);
  }),

  AttendanceRateRead: get(mayReport, (call) => {
    const { year, month, rateFilter, groupId } = call.read(
      is.record({
        year: is.integer(0, 9999),
        month: is.integer(0, 12),
        rateFilter: is.oneOf(FrequencyType, FrequencyType.Monthly),
        groupId: is.id,
      }),
    );
    const hasGender = readableFields(call)('Gender');
    const counted = heldOccurrences(call, (_, day) => rateFilter === FrequencyType.Yearly || day.startsWith(`${year}`)).flatMap(
      ({ day, present }) =>
        present
          .map(({ MemberId }) => call.store.get(people, MemberId))
          .filter((person) => !groupId || person?.GroupIds.includes(groupId))
          .map((person) => ({ day, gender: hasGender && person ? person.Gender : Gender.Unknown })),
    );
    return new Bare(ratePoints(call, { frequency: rateFilter, year, month: month || 1 }, counted));
  }),

  ListSessions: get(mayReport, (call) => unpaged(sessions(call))),

  ExportSessions: download(mayReport, (call) =>
    spreadsheet(call, words.sessions, [
      [words.name, words.topic, words.day, words.time, words.notes].map((heading) => call.say(heading)),
      ...sessions(call).map((row) => [row.MemberName, row.Subject, dayCell(dayOf(row.StartDateTime)), row.Time, row.Notes]),
    ]),
  ),
};

/** "All Groups", then those that the caller may see; `only` narrows them. */
export function groupChoices(call: Call, only: readonly number[] = []) {
  const seen = call.may(Constructs.Groups, Permissions.Read) ? groupList(call) : [];
  const offered = seen.filter(({ Key }) => !only.length || only.includes(Key));
  return [{ Key: 0, Value: call.say(words.allGroups) }, ...offered];
}

/** An absentee was expected at least once in the period and never came. Count and rate are those of the period. */
function reportedPeople(call: Call) {
  const filter = call.read(sentFilter);
  const isInPeriod = periodTest(filter);
  const lastDays = new Map<number | null, string>();
  const tally = new Map<number, { count: number; expected: number }>();
  for (const { occurrence, day, isByName, present, keys } of heldOccurrences(call, () => true)) {
    for (const { MemberId } of present) lastDays.set(MemberId, day);
    if (!isByName || !isInPeriod(day)) continue;
    for (const [key, { MemberId }] of rosterOf(call, occurrence, present)) {
      if (!MemberId) continue;
      const { count, expected } = tally.get(MemberId) ?? { count: 0, expected: 0 };
      tally.set(MemberId, { count: count + Number(keys.has(key)), expected: expected + 1 });
    }
  }
  const wantsAbsent = filter.TypeFilter === AttendanceTypeFilter.Absent;
  const since = wantsAbsent && filter.isLastAttendedChecked ? filter.LastAttendedScheduleDate : null;
  const isSought = personTest(call, filter);
  // A place that was booked stays on the list, whatever has become of its holder.
  const fits = (person: Readonly<Person>) => isSought(person) && !(wantsAbsent && person.IsArchived);
  return [...tally]
    .map(([id, counts]) => ({ ...counts, person: call.store.get(people, id)!, lastDay: lastDays.get(id) ?? null }))
    .filter(({ person, count, lastDay }) => (count === 0) === wantsAbsent && fits(person) && (!since || (lastDay ?? '') > since))
    .sort((a, b) => cleanName(a.person, call.churchService).localeCompare(cleanName(b.person, call.churchService)));
}

function periodTest({ ScheduleFilter: mode, Day, Month, Year, FromDate, ToDate }: is.Output<typeof sentFilter>) {
  if (mode === ScheduleFilter.DateRange) return (day: string) => !!FromDate && !!ToDate && FromDate <= day && day <= ToDate;
  const month = `${Year}-${String(Month).padStart(2, '0')}`;
  const start = mode === ScheduleFilter.Day ? Day : mode === ScheduleFilter.Month ? month : `${Year}-`;
  return (day: string) => !!start && day.startsWith(start);
}

/** A field that the caller may not read narrows nothing. */
function personTest(call: Call, { GroupId, MemberGenderFilter: gender, AreaId, AddressLine }: is.Output<typeof sentFilter>) {
  const isReadable = readableFields(call);
  return ({ GroupIds, Gender, Address }: Readonly<Person>) =>
    (!GroupId || GroupIds.includes(GroupId)) &&
    (!gender || !isReadable('Gender') || Gender === gender) &&
    (!AreaId || !isReadable('AreaName') || Address.AreaId === AreaId) &&
    (!AddressLine || !isReadable('AddressLine') || cleanText(Address.AddressLine ?? '').includes(cleanText(AddressLine)));
}

function sessions(call: Call): SessionReportRow[] {
  const { StartDate, EndDate, SearchTopic } = call.read(
    is.record({ StartDate: is.day, EndDate: is.day, SearchTopic: is.text() }),
  );
  if (!StartDate || !EndDate || parseInt(EndDate) - parseInt(StartDate) > LONGEST_SPAN_IN_YEARS) throw new Refusal(NO_SPAN);
  const { store, churchService } = call;
  return occurrencesOfAll(store, eventsFor(call, staffSees), StartDate, EndDate)
    .flatMap((occurrence) => occurrence.Sessions)
    .filter(({ StartDateTime }) => StartDate <= dayOf(StartDateTime) && dayOf(StartDateTime) <= EndDate)
    .map(({ MemberId, MemberName, Subject, StartDateTime, EndDateTime, Notes }, index) => {
      const speaker = store.get(people, MemberId);
      return {
        // A session's own id counts only within its event.
        Id: index + 1,
        MemberId,
        MemberName: speaker ? fullName(speaker.Name, churchService) : (MemberName ?? ''),
        MemberIsDeleted: !!MemberId && (!speaker || speaker.IsDeleted),
        Subject,
        StartDateTime,
        Time: `${spokenTime(call, StartDateTime)} - ${spokenTime(call, EndDateTime)}`,
        Notes: Notes ?? '',
      };
    })
    .filter((row) => cleanText(`${row.Subject} ${row.MemberName}`).includes(cleanText(SearchTopic)))
    .sort((a, b) => b.StartDateTime.localeCompare(a.StartDateTime));
}
