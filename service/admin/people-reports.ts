import { type NotificationSettingDto, NotificationSettingType } from '@app/admin/records/notification-settings';
import { Constants } from '@app/core/constants/constants';
import { FrequencyType, SocialStatus } from '@app/core/enums/enums';
import { accessTo, mayDo } from '../account/access';
import { pushTo } from '../communication/push';
import { Call } from '../framework/call';
import { daysFrom, dayText } from '../framework/days';
import { job } from '../framework/jobs';
import { inAccount } from '../framework/later-call';
import { Text } from '../framework/text';
import { SystemField } from '../people/field-parts';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { choicesOf } from './notification-settings';
import { churchServices } from './records';

const { Constructs, Permissions } = Constants.Security;

const HOUR_OF_REPORTS = 8;
const MOST_NAMES = 30;

type PersonTest = (person: Readonly<Person>) => boolean;

interface Report {
  title: Text;
  /** The field that the report gives away. */
  field?: SystemField;
  /** Who is named on that day; nothing on a day without a report. */
  testOn(day: Date, setting: NotificationSettingDto): PersonTest | undefined;
}

const reports: Partial<Record<NotificationSettingType, Report>> = {
  [NotificationSettingType.Birthday]: {
    title: { en: 'Birthdays: {count}', ar: 'أعياد الميلاد: {count}' },
    field: 'BirthDate',
    testOn: yearly('Birthdate'),
  },
  [NotificationSettingType.Anniversary]: {
    title: { en: 'Anniversaries: {count}', ar: 'أعياد الزواج: {count}' },
    field: 'MarriageDate',
    testOn: yearly('MarriageDate'),
  },
  [NotificationSettingType.NewMember]: {
    title: { en: 'New people: {count}', ar: 'الأشخاص الجدد: {count}' },
    testOn: (day, { DayOfWeek }) =>
      day.getDay() === DayOfWeek ? ({ CreatedOn }) => new Date(CreatedOn) >= daysFrom(day, -7) : undefined,
  },
};

/** Looks each morning for what the caller has asked for, for as long as they ask for anything. */
export function scheduleReports(call: Call): void {
  const { store, user, now, accountId } = call;
  morningReports.cancel(store, (data) => data.UserId === user.Id && data.AccountId === accountId);
  if (wantedReports(call).length === 0) return;
  const next = new Date(now.getFullYear(), now.getMonth(), now.getDate(), HOUR_OF_REPORTS);
  if (next <= now) next.setDate(next.getDate() + 1);
  morningReports.schedule(inAccount(call), next, { UserId: user.Id, AccountId: accountId });
}

const morningReports = job<{ UserId: number; AccountId: number }>('peopleReports', (call) => {
  if (!call.identity.user) return;
  for (const setting of wantedReports(call)) sendReport(call, setting);
  scheduleReports(call);
});

function wantedReports({ store, user, accountId }: Call): NotificationSettingDto[] {
  return choicesOf(store, user.Id, accountId)?.Settings.filter((one) => one.IsEnabled && one.NotificationType in reports) ?? [];
}

/** It names only people whom the user may see on that morning. */
function sendReport(call: Call, setting: NotificationSettingDto): void {
  const { store, user } = call;
  const { title, field, testOn } = reports[setting.NotificationType]!;
  const service = store.get(churchServices, setting.ServiceId);
  const access = service && accessTo(store, user, service, false);
  const test = testOn(call.now, setting);
  if (!test || !access || !mayDo(access.role, Constructs.Members, Permissions.Read)) return;
  if (field && !readableFields(call.inChurchService(service.Id))(field)) return;
  const found = currentPeople(store, access).filter(test);
  if (found.length === 0) return;
  const names = found.slice(0, MOST_NAMES).map((person) => fullName(person.Name, service));
  if (found.length > MOST_NAMES) names.push('…');
  pushTo(store, user, { Title: call.say(title, { count: found.length }), Text: names.join('\n'), Url: '', IsSystem: true });
}

/** A daily report is about that day, a monthly one about the days until the next. */
function yearly(field: 'Birthdate' | 'MarriageDate'): Report['testOn'] {
  const monthAndDay = (day: string) => day.slice(5, 10);
  return (day, { RecurringType, DayOfMonth }) => {
    const isMonthly = RecurringType === FrequencyType.Monthly;
    if (isMonthly && day.getDate() !== DayOfMonth) return undefined;
    const next = new Date(day.getFullYear(), day.getMonth() + (isMonthly ? 1 : 0), day.getDate() + (isMonthly ? 0 : 1));
    const [from, until] = [day, next].map((date) => monthAndDay(dayText(date)));
    return (person) => {
      // The widowed keep the day of their wedding.
      if (field === 'MarriageDate' && ![SocialStatus.Married, SocialStatus.Unknown].includes(person.SocialStatus)) return false;
      const own = monthAndDay(person[field] ?? '');
      return !!own && (from < until ? own >= from && own < until : own >= from || own < until);
    };
  };
}
