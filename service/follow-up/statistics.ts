import { Constants } from '@app/core/constants/constants';
import {
  ALL_MINISTRIES,
  DoneFollowupSearchFilterVm,
  DoneFollowupSourceType,
  DoneFollowupsStatisticsVm,
  FollowupStatisticsFilterVm,
  FollowupStatisticsPageVm,
  FollowupStatisticsRow,
  percentageText,
  StatisticsPeriod,
} from '@app/follow-up/records/report-records';
import { Access, accessTo, mayDo } from '../account/access';
import { withDescendants } from '../admin/hierarchy';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { daysFrom, dayText } from '../framework/days';
import { unpaged } from '../framework/lists';
import { Controller, download, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { groupList } from '../people/choice-lists';
import { Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { FollowUp } from './records';
import { typeList, withAll, words } from './rows';
import { liesBetween, mayReadAll, personOf, visibleFollowUps } from './scope';

const { Constructs, Permissions } = Constants.Security;

/** Up to so many days a period is charted by days, then by weeks, and beyond that by months. */
const [MOST_BY_DAY, MOST_BY_WEEK] = [31, 185];
const DAY_MS = 86_400_000;

const periodFields = { StartDate: is.day, EndDate: is.day, Type: is.id };
const sentFilter = is.record({ ...periodFields, MinistryId: is.id, GroupsIds: is.ids } satisfies is.FieldsOf<
  FollowupStatisticsFilterVm,
  is.Paging
>);
const sentSource = is.record({
  ...periodFields,
  SourceType: is.oneOf(DoneFollowupSourceType),
  SourceId: is.id,
} satisfies is.FieldsOf<DoneFollowupSearchFilterVm, is.Paging>);

const texts = {
  notFound: { en: 'This ministry or group was not found.', ar: 'لم يتم العثور على هذه الخدمة أو المجموعة.' },
  file: { en: 'Follow Ups Statistics', ar: 'إحصاءات الافتقاد' },
  people: { en: 'People', ar: 'الأشخاص' },
  notDone: { en: 'Not-Done', ar: 'لم يتم' },
  percentage: { en: 'Percentage', ar: 'النسبة' },
} satisfies Record<string, Text>;

export const statisticsMethods: Controller = {
  InitializeFollowupStatisticsReportPage: get(mayReadAll, (call): FollowupStatisticsPageVm => ({
    MinistryGroupVms: ministries(call).map(({ churchService: { Id, Name } }) => ({
      MinistryId: Id,
      MinistryName: Name,
      MinistryGroups: groupList(call, Id),
    })),
    FollowupTypes: withAll(call, typeList(call)),
  })),

  ListFollowupStatisticsGrid: post(mayReadAll, (call) => unpaged(statisticsRows(call))),

  ExportFollowupStatisticsGrid: download(mayReadAll, (call) => {
    const headings = [words.name, texts.people, words.followUps, words.done, texts.notDone, texts.percentage];
    const rows = statisticsRows(call).map((row) => [row.Name, row.People, row.Followups, row.Done, row.NotDone, row.Percentage]);
    return spreadsheet(call, texts.file, [headings.map((text) => call.say(text)), ...rows]);
  }),

  ListDoneFollowupsStatistics: post(mayReadAll, (call) => {
    const { SourceType, SourceId, ...period } = call.read(sentSource);
    const isGroup = SourceType === DoneFollowupSourceType.Group;
    const access = ministry(call, (id) => (isGroup ? groupList(call, id).some(({ Key }) => Key === SourceId) : id === SourceId));
    const done = inPeriod(call, access, period).filter(
      (one) => one.IsDone && (!isGroup || personOf(call, one).GroupIds.includes(SourceId)),
    );
    return overTime(call, done.map((one) => one.Date.slice(0, 10)).sort(), period);
  }),
};

/** The church service and those below it whose follow-ups the caller may read. */
function ministries({ store, user, churchService }: Call): Access[] {
  return withDescendants(store, churchService)
    .flatMap((service) => accessTo(store, user, service, false) ?? [])
    .filter(({ role }) => mayDo(role, Constructs.FollowUp, Permissions.Read));
}

function ministry(call: Call, isMeant: (id: number) => boolean): Access {
  const found = ministries(call).find(({ churchService }) => isMeant(churchService.Id));
  if (!found) throw new Refusal(texts.notFound);
  return found;
}

function inPeriod(call: Call, access: Access, { StartDate, EndDate, Type }: StatisticsPeriod): Readonly<FollowUp>[] {
  return visibleFollowUps(call, access).filter(
    (one) => liesBetween(one, StartDate, EndDate) && (!Type || one.FollowTypeId === Type),
  );
}

function statisticsRows(call: Call): FollowupStatisticsRow[] {
  const { MinistryId, GroupsIds, ...period } = call.read(sentFilter);
  const whole = (access: Access) => {
    const { Id, Name } = access.churchService;
    return counted(Id, Name, currentPeople(call.store, access).length, inPeriod(call, access, period));
  };
  if (MinistryId === ALL_MINISTRIES)
    return ministries(call)
      .map(whole)
      .sort((a, b) => a.Name.localeCompare(b.Name));

  const access = ministry(call, (id) => id === MinistryId);
  const groups = groupList(call, MinistryId);
  if (!groups.length) return [whole(access)];
  const [everybody, found] = [currentPeople(call.store, access), inPeriod(call, access, period)];
  const persons = found.map((one) => personOf(call, one));
  return groups
    .filter(({ Key }) => !GroupsIds.length || GroupsIds.includes(Key))
    .map(({ Key, Value }) => {
      const belongs = ({ GroupIds }: Readonly<Person>) => GroupIds.includes(Key);
      return counted(
        Key,
        Value,
        everybody.filter(belongs).length,
        found.filter((_, at) => belongs(persons[at])),
      );
    });
}

function counted(Id: number, Name: string, People: number, found: Readonly<FollowUp>[]): FollowupStatisticsRow {
  const Done = found.filter((one) => one.IsDone).length;
  return {
    Id,
    Name,
    People,
    Followups: found.length,
    Done,
    NotDone: found.length - Done,
    Percentage: percentageText(Done, found.length || 1),
  };
}

/** Counts the sorted days, with a point for every day, week or month of the period. An open end is that of the days. */
function overTime(call: Call, days: string[], { StartDate, EndDate }: StatisticsPeriod): DoneFollowupsStatisticsVm {
  if (!days.length) return { DoneFollowupsCount: [], DatesList: [] };
  const [first, last] = [StartDate ?? days[0], EndDate ?? days.at(-1)!].map((day) => new Date(`${day}T12:00`));
  const length = Math.round((last.getTime() - first.getTime()) / DAY_MS) + 1;
  const isByMonth = length > MOST_BY_WEEK;
  const next = (date: Date) =>
    isByMonth ? new Date(date.getFullYear(), date.getMonth() + 1, 1, 12) : daysFrom(date, length > MOST_BY_DAY ? 7 : 1);
  const label = new Intl.DateTimeFormat(
    call.language || 'en',
    isByMonth ? { month: 'short', year: 'numeric' } : { day: 'numeric', month: 'short' },
  );
  const answer: DoneFollowupsStatisticsVm = { DoneFollowupsCount: [], DatesList: [] };
  let at = 0;
  for (let date = first; date <= last; date = next(date)) {
    const [before, end] = [at, dayText(next(date))];
    while (at < days.length && days[at] < end) at++;
    answer.DoneFollowupsCount.push(at - before);
    answer.DatesList.push(label.format(date));
  }
  return answer;
}
