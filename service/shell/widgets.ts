import { Constants } from '@app/core/constants/constants';
import type { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';
import { heldOccurrences } from '../attendance/held';
import { centsOf, entriesFor, sentFilter } from '../contributions/ledger';
import { mayRead as mayReadGifts } from '../contributions/rights';
import { Call } from '../framework/call';
import { dayText } from '../framework/days';
import { may, Right } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { groupList } from '../people/choice-lists';
import { countFamilies } from '../people/family';
import { SystemField } from '../people/field-parts';
import { readableFields } from '../people/member-fields';
import { Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { mayReport, mayReportAttendance, mayReportBirthdays } from '../reports/report-links';

const { Constructs, Permissions } = Constants.Security;
const { Report, Member, Contributions } = Constants.Actions.Core;

interface Widget {
  title: Text;
  text: Text;
  /** What the page behind the card asks for: no card leads to a refusal, or tells what that page would withhold. */
  right: Right;
  page: (call: Call) => string;
  count: (everybody: readonly Readonly<Person>[], call: Call) => number;
  isMoney?: true;
}

const IN_ALL: Text = { en: 'in all', ar: 'الإجمالي' };
const THIS_MONTH: Text = { en: 'this month', ar: 'هذا الشهر' };

const mayReadPeople = may(Constructs.Members, Permissions.Read);
const withField =
  (right: Right, field: SystemField): Right =>
  (call) =>
    right(call) && readableFields(call)(field);

const thisMonth = (call: Call) => call.today.slice(0, 7);
const monthSoFar = (call: Call) => ({ From: `${thisMonth(call)}-01`, To: call.today });

/** The statistic cards of the dashboard, by the name under which a user's choice is kept. */
const widgets: Record<string, Widget> = {
  people: {
    title: { en: 'People', ar: 'الأشخاص' },
    text: IN_ALL,
    right: mayReadPeople,
    page: () => Member.pageUrl,
    count: (everybody) => everybody.length,
  },
  newPeople: {
    title: { en: 'New People', ar: 'أشخاص جدد' },
    text: THIS_MONTH,
    right: mayReadPeople,
    page: () => `${Member.pageUrl}?Created=ThisMonth`,
    count: (everybody, call) =>
      everybody.filter(({ CreatedOn }) => dayText(new Date(CreatedOn)).startsWith(thisMonth(call))).length,
  },
  attendance: {
    title: { en: 'Attendance', ar: 'الحضور' },
    text: THIS_MONTH,
    right: mayReportAttendance,
    page: () => Constants.Actions.Meeting.Report.attendanceRate,
    count: (_, call) =>
      heldOccurrences(call, (_occurrence, day) => day.startsWith(thisMonth(call))).flatMap(({ present }) => present).length,
  },
  contributions: {
    title: { en: 'Contributions', ar: 'العطاء' },
    text: THIS_MONTH,
    right: mayReadGifts,
    page: (call) => `${Contributions.pageUrl}?from=${monthSoFar(call).From}&to=${call.today}`,
    count: (_, call) => centsOf(entriesFor(call, is.checked(sentFilter, monthSoFar(call)))) / 100,
    isMoney: true,
  },
  birthdays: {
    title: { en: 'Birthdays', ar: 'أعياد الميلاد' },
    text: THIS_MONTH,
    right: withField(mayReportBirthdays, 'BirthDate'),
    page: () => Report.Birthday.pageUrl,
    count: (everybody, call) => everybody.filter((person) => person.Birthdate?.slice(5, 7) === call.today.slice(5, 7)).length,
  },
  groups: {
    title: { en: 'Groups', ar: 'المجموعات' },
    text: IN_ALL,
    right: may(Constructs.Groups, Permissions.Read),
    page: () => '/Core/Group',
    count: (_, call) => groupList(call).length,
  },
  baptisms: {
    title: { en: 'Baptisms', ar: 'المعموديات' },
    text: { en: 'this year', ar: 'هذا العام' },
    right: withField(mayReadPeople, 'BaptismDate'),
    page: () => `${Member.pageUrl}?Baptism=ThisYear`,
    count: (everybody, call) => everybody.filter((person) => person.BaptismDate?.startsWith(call.today.slice(0, 4))).length,
  },
  families: {
    title: { en: 'Families', ar: 'الأسر' },
    text: IN_ALL,
    right: mayReport,
    page: () => Report.family,
    count: (everybody, call) => countFamilies(call, everybody),
  },
};

/** Without these the cards fill one row of a desktop. */
export const HIDDEN_AT_FIRST: readonly string[] = ['baptisms', 'families'];

export const isWidget = (name: string): boolean => Object.hasOwn(widgets, name);

/** The cards that the caller may see, each with its name. */
export function widgetCards(call: Call): [name: string, card: DashboardCard][] {
  const everybody = currentPeople(call.store, call.access!);
  return Object.entries(widgets)
    .filter(([, { right }]) => right(call))
    .map(([name, { title, text, page, count, isMoney }]) => [
      name,
      {
        CardTitle: call.say(title),
        CardText: call.say(text),
        CardValue: count(everybody, call),
        Class: '',
        Currency: isMoney ? call.churchService.CurrencySymbol : '',
        PageUrl: page(call),
        PercentageValue: 0,
        SecondValue: null,
        SecondText: '',
        SecondPageUrl: '',
      },
    ]);
}
