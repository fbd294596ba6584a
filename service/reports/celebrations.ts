import { DateOrMonthFilter, GroupSearchType, SocialStatus } from '@app/core/enums/enums';
import type { MemberReportFilterDto } from '@app/reports/people/people-records';
import { NotAllowed, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { ageOn } from '../framework/days';
import { post, Right } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { SystemField } from '../people/field-parts';
import { filtered } from '../people/filter';
import { readableFields } from '../people/member-fields';
import { peopleRow } from '../people/people-list';
import { Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { byName } from '../people/search';
import { mayReport, mayReportBirthdays } from './report-links';
import { pageOf } from './rows';

/** A day that comes back every year. */
interface Celebration {
  field: SystemField;
  date: 'Birthdate' | 'MarriageDate';
  right: Right;
}

export const BIRTHDAY: Celebration = { field: 'BirthDate', date: 'Birthdate', right: mayReportBirthdays };
export const ANNIVERSARY: Celebration = { field: 'MarriageDate', date: 'MarriageDate', right: mayReport };

const NO_DAYS: Text = { en: 'Please choose the first and the last day.', ar: 'من فضلك اختر اليوم الأول واليوم الأخير.' };
const HIDDEN: Text = { en: 'Your role may not read these dates.', ar: 'دورك لا يسمح بقراءة هذه التواريخ.' };

const sentFilter = is.record({
  DateOrMonthFilter: is.oneOf(DateOrMonthFilter, DateOrMonthFilter.ByMonth),
  Month: is.integer(0, 12),
  FromDate: is.day,
  ToDate: is.day,
  GroupId: is.id,
  MemberAgeFrom: is.orNull(is.integer()),
  MemberAgeTo: is.orNull(is.integer()),
} satisfies is.FieldsOf<MemberReportFilterDto, is.Paging | 'Sort' | 'SearchText' | 'MemberReportType'>);

export function celebrationList(celebration: Celebration) {
  return post(celebration.right, (call) => {
    const toRow = peopleRow(call);
    return pageOf(celebrating(call, celebration), { ...call.read(is.listRequest), Sort: null }, (person) => ({
      ...toRow(person),
      [celebration.date]: person[celebration.date],
      ...(celebration === BIRTHDAY && { Age: ageOn(call.now, person.Birthdate!) }),
    }));
  });
}

/** The people whose day lies in the month or the range that was sent, in the order in which their days come. */
export function celebrating(call: Call, { field, date, right }: Celebration): Readonly<Person>[] {
  if (!right(call)) throw new NotAllowed();
  if (!readableFields(call)(field)) throw new Refusal(HIDDEN);
  const sent = call.read(sentFilter);
  const [first, last] = daysAsked(call, sent);
  const dayOf = (person: Readonly<Person>) => person[date]!.slice(5, 10);
  const isAsked = (day: string) => (first <= last ? day >= first && day <= last : day >= first || day <= last);
  // The days after New Year come last.
  const turnOf = (day: string) => Number(day.replace('-', '')) + (day < first ? 10_000 : 0);
  // The widowed keep the day of their wedding.
  const isCelebrated = (person: Readonly<Person>) =>
    date === 'Birthdate' || [SocialStatus.Married, SocialStatus.Unknown].includes(person.SocialStatus);
  const inRange = currentPeople(call.store, call.access!).filter(
    (person) => person[date] && isCelebrated(person) && isAsked(dayOf(person)),
  );
  const found = filtered(call, inRange, {
    IsAdvancedSearch: true,
    ...(sent.GroupId && { GroupSearchType: GroupSearchType.In, Groups: [sent.GroupId] }),
    ...(date === 'Birthdate' && { AgeFrom: sent.MemberAgeFrom, AgeTo: sent.MemberAgeTo }),
  });
  const compareNames = byName(call.churchService);
  return found.sort((a, b) => turnOf(dayOf(a)) - turnOf(dayOf(b)) || compareNames(a, b));
}

/** As "MM-DD"; the last lies before the first when the range crosses New Year. */
function daysAsked(call: Call, sent: is.Output<typeof sentFilter>): [first: string, last: string] {
  if (sent.DateOrMonthFilter === DateOrMonthFilter.ByMonth) {
    const month = String(sent.Month || call.now.getMonth() + 1).padStart(2, '0');
    return [`${month}-01`, `${month}-31`];
  }
  const { FromDate, ToDate } = sent;
  if (!FromDate || !ToDate) throw new Refusal(NO_DAYS);
  const hasLeapDay = new Date(Number(ToDate.slice(0, 4)), 1, 29).getMonth() === 1;
  // In other years 29 February is celebrated on the 28th, as the calendar has it.
  return [FromDate.slice(5), ToDate.endsWith('02-28') && !hasLeapDay ? '02-29' : ToDate.slice(5)];
}
