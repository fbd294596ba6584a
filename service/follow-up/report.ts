import { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import { FollowUpReportItem, NOT_FOLLOWED_UP } from '@app/follow-up/records/report-records';
import type { FollowUpReportChoices, FollowUpReportFilter } from '@app/reports/shared/report.records';
import { recipientsAnswer } from '../communication/recipients';
import { Bare } from '../framework/answer';
import { Call } from '../framework/call';
import { daysFrom, dayText } from '../framework/days';
import { page } from '../framework/lists';
import { Controller, download, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { dayCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { groupList } from '../people/choice-lists';
import { readableFields } from '../people/member-fields';
import { nameById } from '../people/names';
import { Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { shownPhoto } from '../shared/photo';
import { FollowUp } from './records';
import { byStart, listRows, typeList, withAll, words } from './rows';
import { liesBetween, mayReadAll, personOf, visibleFollowUps } from './scope';

/** A period's key is its place here, from 1. */
const DURATIONS: [days: number, text: Text][] = [
  [7, { en: 'Last week', ar: 'آخر أسبوع' }],
  [14, { en: 'Last two weeks', ar: 'آخر أسبوعين' }],
  [30, { en: 'Last month', ar: 'آخر شهر' }],
  [91, { en: 'Last three months', ar: 'آخر ثلاثة أشهر' }],
  [182, { en: 'Last six months', ar: 'آخر ستة أشهر' }],
  [365, { en: 'Last year', ar: 'آخر سنة' }],
];

const texts = {
  notFollowedUp: { en: 'Not followed up', ar: 'لم يتم افتقادهم' },
  followedUp: { en: 'Followed up', ar: 'تم افتقادهم' },
  mobile: { en: 'Mobile', ar: 'الموبايل' },
  email: { en: 'Email', ar: 'البريد الإلكتروني' },
} satisfies Record<string, Text>;

const sentFilter = is.record({
  Page: is.listFields.Page,
  PageSize: is.listFields.PageSize,
  FollowTypeId: is.id,
  FollowedUpOrNot: is.id,
  SelectedDuration: is.integer(1, DURATIONS.length),
  AreaId: is.id,
  GroupId: is.id,
  CommunicateWith: is.oneOf(FamilySearchType, FamilySearchType.All),
} satisfies is.FieldsOf<FollowUpReportFilter>);

/** A follow-up that was done, or a person who had none. */
interface Finding {
  person: Readonly<Person>;
  followUp?: Readonly<FollowUp>;
}

export const reportMethods: Controller = {
  FollowUp: get(mayReadAll, (call): FollowUpReportChoices => {
    const living = readableFields(call)('Address') ? currentPeople(call.store, call.access!) : [];
    const names = new Map(living.map(({ Address }) => [Address.AreaId, Address.AreaName]));
    const areas = [...names]
      .flatMap(([Key, Value]) => (Key && Value ? { Key, Value } : []))
      .sort((a, b) => a.Value.localeCompare(b.Value));
    const groups = groupList(call);
    return {
      FilterByFollowedUpOrNot: [texts.notFollowedUp, texts.followedUp].map((text, at) => ({
        Key: at + 1,
        Value: call.say(text),
      })),
      Durations: DURATIONS.map(([, text], at) => ({ Key: at + 1, Value: call.say(text) })),
      FollowTypes: withAll(call, typeList(call)),
      Areas: areas.length ? withAll(call, areas) : [],
      Groups: groups.length ? withAll(call, groups) : [],
    };
  }),

  ListFollowUps: post(mayReadAll, (call) => {
    const answer = page(findings(call), call.read(sentFilter));
    return new Bare({ ...answer, Data: reportRows(call, answer.Data) });
  }),

  ExportFollowUPs: download(mayReadAll, (call) => {
    const headings = [words.name, texts.mobile, texts.email, words.responsible, words.date, words.type, words.notes];
    const rows = reportRows(call, findings(call)).map((row) => [
      row.MemberFullName,
      row.MemberMobile,
      row.MemberEmail,
      row.FollowerFullName,
      dayCell(row.Date),
      row.FollowTypeType,
      row.Notes,
    ]);
    const columnCount = call.read(sentFilter).FollowedUpOrNot === NOT_FOLLOWED_UP ? 3 : headings.length;
    const lines = [headings.map((text) => call.say(text)), ...rows];
    return spreadsheet(
      call,
      words.followUps,
      lines.map((line) => line.slice(0, columnCount)),
    );
  }),

  NewFollowUpSms: post(mayReadAll, (call) =>
    recipientsAnswer(
      call,
      BulkOperationType.CommunicateBySms,
      findings(call).map(({ person }) => person),
      call.read(sentFilter).CommunicateWith,
    ),
  ),
};

function findings(call: Call): Finding[] {
  const { FollowTypeId, FollowedUpOrNot, SelectedDuration, AreaId, GroupId } = call.read(sentFilter);
  const from = dayText(daysFrom(call.now, -DURATIONS[SelectedDuration - 1][0]));
  const byArea = AreaId && readableFields(call)('Address');
  const isMeant = ({ Address, GroupIds }: Readonly<Person>) =>
    (!byArea || Address.AreaId === AreaId) && (!GroupId || GroupIds.includes(GroupId));
  // One that was done before its planned day counts too.
  const done = visibleFollowUps(call).filter(
    (one) => one.IsDone && liesBetween(one, from, null) && (!FollowTypeId || one.FollowTypeId === FollowTypeId),
  );
  if (FollowedUpOrNot !== NOT_FOLLOWED_UP) {
    return done
      .sort((a, b) => byStart(b, a))
      .map((followUp) => ({ followUp, person: personOf(call, followUp) }))
      .filter(({ person }) => isMeant(person));
  }
  const reached = new Set(done.map((one) => one.MemberId));
  const { compare } = new Intl.Collator();
  return currentPeople(call.store, call.access!)
    .filter((person) => !reached.has(person.Id) && isMeant(person))
    .map((person) => ({ person, name: nameById(call, person.Id) }))
    .sort((a, b) => compare(a.name, b.name));
}

function reportRows(call: Call, shown: Finding[]): FollowUpReportItem[] {
  const isReadable = readableFields(call);
  const rows = new Map(
    listRows(
      call,
      shown.flatMap(({ followUp }) => followUp ?? []),
    ).map((row) => [row.Id, row]),
  );
  return shown.map(({ person, followUp }) => {
    const row = followUp && rows.get(followUp.Id);
    return {
      Id: row?.Id ?? person.Id,
      MemberId: person.Id,
      MemberFullName: nameById(call, person.Id),
      PhotoPath: shownPhoto(isReadable('Photo') ? person : {}),
      MemberMobile: (isReadable('Mobile') && person.Mobile) || '',
      MemberEmail: isReadable('Email') ? person.Email : '',
      FollowerId: row?.FollowerId ?? 0,
      FollowerFullName: row?.FollowerFullName ?? '',
      Date: row?.Date ?? null,
      FollowTypeType: row?.FollowTypeType ?? '',
      Notes: row?.Notes ?? '',
    };
  });
}
