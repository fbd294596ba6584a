import {
  ConfessionRatePeriod,
  type LateConfessionMemberDto,
  MemberConfessionFilterDto,
  type MemberConfessionRow,
} from '@app/confessions/records/report-records';
import { Constants } from '@app/core/constants/constants';
import { Years } from '@app/core/constants/limits';
import { BulkOperationType, FrequencyType } from '@app/core/enums/enums';
import { recipientsAnswer } from '../communication/recipients';
import { Bare } from '../framework/answer';
import { Call } from '../framework/call';
import { daysFrom, dayText } from '../framework/days';
import { page, unpaged } from '../framework/lists';
import { Controller, download, get, post, Right } from '../framework/method';
import * as is from '../framework/schema';
import { dayCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { peopleList } from '../people/people-list';
import { Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { searchTest } from '../people/search';
import { ratePoints } from '../reports/rates';
import { allHistories, isWithin, latestConfessions, visibleConfessions } from './history';
import { personDetails } from './person-details';
import { mayRead } from './rights';
import { HEADINGS } from './words';

const { Constructs, Permissions } = Constants.Security;

const DAY_MILLISECONDS = 86_400_000;
const TITLE: Text = { en: 'Confession Report', ar: 'تقرير الاعترافات' };

const sentFilter = is.record({
  Page: is.listFields.Page,
  PageSize: is.listFields.PageSize,
  StartDate: is.day,
  EndDate: is.day,
  DidNotConfessSince: is.integer(0, 100_000),
  ConfessedTimesInPeriod: is.integer(),
  SearchFilter: is.text(),
} satisfies is.FieldsOf<MemberConfessionFilterDto>);
const sentRateFilter = is.record({
  year: is.integer(Years.minYear, 9999),
  newConfessionRateFilter: is.oneOf(ConfessionRatePeriod, ConfessionRatePeriod.Monthly),
});

const mayExport: Right = (call) => mayRead(call) && call.may(Constructs.Members, Permissions.Export);

export const confessionReportController: Controller = {
  ListMemberConfession: post(mayRead, (call) => {
    const { Data, ...totals } = page(matching(call), call.read(sentFilter));
    return { ...totals, Data: Data.map(toRow(call)) };
  }),

  ExportMemberConfession: download(mayExport, (call) => {
    const { name, email, birthdate, mobile, lastConfessionDate } = HEADINGS;
    const rows = matching(call)
      .map(toRow(call))
      .map((row) => [
        row.NameFullName,
        row.Email,
        dayCell(row.Birthdate),
        row.Mobile,
        dayCell(row.SpiritualInfoConfessionLastDate),
      ]);
    return spreadsheet(call, TITLE, [
      [name, email, birthdate, mobile, lastConfessionDate].map((text) => call.say(text)),
      ...rows,
    ]);
  }),

  NewConfessionSms: post(mayRead, (call) =>
    recipientsAnswer(
      call,
      BulkOperationType.CommunicateBySms,
      matching(call).map(({ person }) => person),
    ),
  ),

  ConfessionRateRead: get(mayRead, (call) => {
    const { year, newConfessionRateFilter: period } = call.read(sentRateFilter);
    const frequency = period === ConfessionRatePeriod.Yearly ? FrequencyType.Yearly : FrequencyType.Monthly;
    const counted = visibleConfessions(call).map((one) => ({
      day: one.ConfessionDate,
      gender: call.person(one.MemberId).Gender,
    }));
    return new Bare(ratePoints(call, { frequency, year, month: 1 }, counted));
  }),

  ListLateConfessionMembers: get(mayRead, (call) => {
    const detailsOf = personDetails(call);
    const rows = latePeople(call).map(({ person, last, due }): LateConfessionMemberDto => {
      const { Name, PhotoPath, Mobile, Email } = detailsOf(person);
      const LatePeriod = (Date.parse(call.today) - Date.parse(due)) / DAY_MILLISECONDS;
      return {
        Id: person.Id,
        MemberName: Name,
        PhotoPath,
        Mobile,
        Email,
        LastConfessionDate: last,
        NextConfessionDate: due,
        LatePeriod,
      };
    });
    return new Bare(unpaged(rows));
  }),

  LateConfessionMembersActions: { ...peopleList((call) => latePeople(call).map(({ person }) => person)), right: mayRead },
};

interface Listed {
  person: Readonly<Person>;
  /** The day of the latest confession. */
  last: string | null;
}

/** Whoever has stayed away longest comes first; people without any confession come last. */
function matching(call: Call): Listed[] {
  const { DidNotConfessSince, ConfessedTimesInPeriod, StartDate, EndDate, SearchFilter } = call.read(sentFilter);
  const [histories, isFound] = [allHistories(call), searchTest(SearchFilter, call.churchService, readableFields(call))];
  const firstRecentDay = dayText(daysFrom(call.now, -DidNotConfessSince));
  return currentPeople(call.store, call.access!)
    .filter(isFound)
    .flatMap((person) => {
      const history = histories.get(person.Id) ?? [];
      const last = history.at(0)?.ConfessionDate ?? null;
      if (DidNotConfessSince && last && last >= firstRecentDay) return [];
      return history.filter((one) => isWithin(one, StartDate, EndDate)).length >= ConfessedTimesInPeriod ? { person, last } : [];
    })
    .sort((a, b) => Number(!a.last) - Number(!b.last) || (a.last ?? '').localeCompare(b.last ?? ''));
}

function toRow(call: Call) {
  const detailsOf = personDetails(call);
  return ({ person, last }: Listed): MemberConfessionRow => {
    const { Name, PhotoPath, ...details } = detailsOf(person);
    return { Id: person.Id, NameFullName: Name, Photopath: PhotoPath, ...details, SpiritualInfoConfessionLastDate: last };
  };
}

/** Those whose next confession date has passed without another confession, the longest overdue first. */
function latePeople(call: Call) {
  const latestOf = latestConfessions(call);
  return currentPeople(call.store, call.access!)
    .flatMap((person) => {
      const latest = latestOf(person);
      const due = latest?.NextConfessionDate;
      return due && due < call.today ? { person, last: latest.ConfessionDate, due } : [];
    })
    .sort((a, b) => a.due.localeCompare(b.due));
}
