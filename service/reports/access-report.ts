import { TimeFormatMode } from '@app/admin/records/church-service-settings';
import { UserAccessLogDto, UserAccessLogsFilterDto, UserAccessLogStatus, UserAccessLogType } from '@app/reports/logs/log-records';
import { accessLog, AccessLogEntry } from '../account/access-log';
import { dateFormats } from '../admin/application-settings';
import { withDescendants } from '../admin/hierarchy';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import { unpaged } from '../framework/lists';
import { administrator, Controller, download, post } from '../framework/method';
import * as is from '../framework/schema';
import { momentCell } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { nameById } from '../people/names';
import { headings, isWithin, newestFirst, pageOf, SheetColumn, sheetOf } from './rows';

const TITLE: Text = { en: 'User Access Log', ar: 'سجل دخول المستخدمين' };

const typeNames: Record<UserAccessLogType, Text> = {
  [UserAccessLogType.Login]: { en: 'Log In', ar: 'تسجيل الدخول' },
  [UserAccessLogType.Logout]: { en: 'Log Out', ar: 'تسجيل الخروج' },
  [UserAccessLogType.LockedOut]: { en: 'Locked Out', ar: 'قفل الحساب مؤقتًا' },
  [UserAccessLogType.Register]: { en: 'Register', ar: 'إنشاء حساب' },
};

const statusNames: Record<UserAccessLogStatus, Text> = {
  [UserAccessLogStatus.Success]: { en: 'Success', ar: 'نجاح' },
  [UserAccessLogStatus.Failed]: { en: 'Failed', ar: 'فشل' },
};

const sentFilter = is.record({
  StartDate: is.day,
  EndDate: is.day,
  LogType: is.integer(),
  Status: is.integer(),
} satisfies is.FieldsOf<UserAccessLogsFilterDto, is.Paging | 'Sort'>);

/** Who signed in and out, and who tried. */
export const accessReportMethods: Controller = {
  ListUserAccessLogs: post(administrator, (call) =>
    pageOf(entries(call), call.read(is.listRequest), ({ Id, MemberId, Date, LogType, Status, Location }): UserAccessLogDto => ({
      Id,
      User: nameById(call, MemberId),
      MemberId,
      IsClickable: !!call.findPerson(MemberId),
      StringDate: writtenMoment(call, Date),
      LogType: call.say(typeNames[LogType]),
      Status,
      Location,
    })),
  ),

  ExportUserAccessLogs: download(administrator, (call) => {
    const columns: SheetColumn<AccessLogEntry>[] = [
      [headings.date, (entry) => momentCell(entry.Date)],
      [headings.user, (entry) => nameById(call, entry.MemberId)],
      [{ en: 'Action', ar: 'الإجراء' }, (entry) => call.say(typeNames[entry.LogType])],
      [headings.status, (entry) => call.say(statusNames[entry.Status])],
      [{ en: 'Location', ar: 'المكان' }, (entry) => entry.Location],
    ];
    return sheetOf(call, TITLE, columns, unpaged(entries(call), call.read(is.listRequest)).Data);
  }),
};

/** Of the church service and those below it. */
function entries(call: Call): Readonly<AccessLogEntry>[] {
  const { StartDate, EndDate, LogType, Status } = call.read(sentFilter);
  const places = new Set(withDescendants(call.store, call.churchService).map(({ Id }) => Id));
  return call.store
    .all(accessLog)
    .filter((entry) => places.has(entry.ChurchServiceId) && isWithin(entry.Date, StartDate, EndDate))
    .filter((entry) => (!LogType || entry.LogType === LogType) && (!Status || entry.Status === Status))
    .sort(newestFirst);
}

function writtenMoment({ churchService, language }: Call, moment: string): string {
  const hourCycle = churchService.TimeFormatMode === TimeFormatMode.TwelveHoursFormat ? 'h12' : 'h23';
  const form = { hour: '2-digit', minute: '2-digit', hourCycle, numberingSystem: 'latn' } as const;
  const time = new Date(moment).toLocaleTimeString(language || 'en', form);
  return `${writtenDay(moment.slice(0, 10), dateFormats[churchService.DateFormatMode])} ${time}`;
}
