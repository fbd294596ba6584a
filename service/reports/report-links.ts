/*
 * Defines who may open which report and builds the report index from that. A right is a function
 * of the call, and the index runs it anew for each caller. The exported rights also serve the
 * methods that deliver the data, as in the registration log, so that a card and its data follow
 * one rule. A change to such a right therefore acts in both places.
 */
import { Constants } from '@app/core/constants/constants';
import type { ReportLinkDto } from '@app/shared/link-groups/report-link.dto';
import { Call } from '../framework/call';
import { administrator, may, Right } from '../framework/method';
import { Text } from '../framework/text';

const { Constructs, Permissions } = Constants.Security;

export const mayReport = may(Constructs.Members, Permissions.Reports);
/** The calendar and the dashboard show birthdays to all who see people, and lead to this report. */
export const mayReportBirthdays = may(Constructs.Members, Permissions.Reports, Permissions.Read);
/**
 * Builds a right that needs two permissions on people: Reports and the one given. Somebody with
 * Archive but without Reports is refused, because mayReport is asked first and ends the check.
 */
const mayMembers =
  (permission: string): Right =>
  (call) =>
    mayReport(call) && call.may(Constructs.Members, permission);
export const mayReportArchived = mayMembers(Permissions.Archive);
export const mayReportDeleted = mayMembers(Permissions.Delete);
/**
 * This depends on schedule dates, not on people, so a caller can have the attendance reports
 * without any report on people. The registration log uses it too, although its card stands among
 * the logs.
 */
export const mayReportAttendance = may(Constructs.ScheduleDates, Permissions.Reports);
/**
 * Here and for confessions, Read is asked for and not Reports. Both rights are used by the cards
 * alone, so a change to them must be compared with what the methods of those reports demand.
 */
const mayFollowUps = may(Constructs.FollowUp, Permissions.Read);
const mayConfessions = may(Constructs.Confessions, Permissions.Read);

/**
 * The parts are taken by position in reportLinks, so their order matters; the labels are only for
 * the reader.
 */
type Report = [url: string, right: Right, text: Text];

/** The cards of the report index. A report's right here must be enough for its methods. */
const groups: [title: Text, reports: Report[]][] = [
  [
    { en: 'People', ar: 'الأشخاص' },
    [
      ['/Core/Report/Birthday', mayReport, { en: 'Birthdays', ar: 'أعياد الميلاد' }],
      ['/Core/Report/Marriage', mayReport, { en: 'Wedding Anniversaries', ar: 'أعياد الزواج' }],
      ['/Core/Report/Family', mayReport, { en: 'Families', ar: 'الأسر' }],
      ['/Core/Report/households', mayReport, { en: 'Households', ar: 'عناوين الأسر' }],
      ['/Core/Report/GeographicalDistribution', mayReport, { en: 'Geographical Distribution', ar: 'التوزيع الجغرافي' }],
      ['/Core/Report/NewMembersRate', mayReport, { en: 'New People Rate', ar: 'معدل الأشخاص الجدد' }],
      ['/Core/Report/PeopleCount', mayReport, { en: 'People Count', ar: 'عدد الأشخاص' }],
      ['/Core/Report/ArchivedMembers', mayReportArchived, { en: 'Archived People', ar: 'الأشخاص المؤرشفون' }],
    ],
  ],
  [
    { en: 'Attendance', ar: 'الحضور' },
    [
      ['/Meetings/Report/CheckIn', mayReportAttendance, { en: 'Attendance', ar: 'الحضور' }],
      ['/Meetings/Report/AttendanceRate', mayReportAttendance, { en: 'Attendance Rate', ar: 'معدل الحضور' }],
      ['/Meetings/Report/Session', mayReportAttendance, { en: 'Sessions', ar: 'الجلسات' }],
    ],
  ],
  [
    { en: 'Follow Up', ar: 'الافتقاد' },
    [
      ['/Core/Report/FollowUp', mayFollowUps, { en: 'Follow Ups', ar: 'الافتقادات' }],
      ['/Core/Report/FollowUpStatistics', mayFollowUps, { en: 'Follow Ups Statistics', ar: 'إحصاءات الافتقاد' }],
    ],
  ],
  [
    { en: 'Messages', ar: 'الرسائل' },
    [
      ['/Core/Report/SMS', mayReport, { en: 'Text History', ar: 'سجل الرسائل النصية' }],
      ['/Core/Report/Email', mayReport, { en: 'Email History', ar: 'سجل البريد الإلكتروني' }],
      ['/Core/Report/Notification', mayReport, { en: 'Notification History', ar: 'سجل الإشعارات' }],
    ],
  ],
  [
    { en: 'Confessions', ar: 'الاعترافات' },
    [
      ['/Confessions/Report/Confession', mayConfessions, { en: 'Confession Report', ar: 'تقرير الاعترافات' }],
      ['/Confessions/Report/ConfessionRate', mayConfessions, { en: 'Confession Rate Report', ar: 'تقرير معدل الاعترافات' }],
      [
        '/Confessions/Report/LateConfessionMembers',
        mayConfessions,
        { en: 'Late Confession People Report', ar: 'تقرير المتأخرين عن الاعتراف' },
      ],
    ],
  ],
  [
    { en: 'Logs', ar: 'السجلات' },
    [
      ['/Core/Report/Log', mayReport, { en: 'People Log', ar: 'سجل الأشخاص' }],
      ['/Core/Report/ListDeletedMember', mayReportDeleted, { en: 'Deleted People Log', ar: 'سجل المحذوفين' }],
      ['/Core/Report/HomeChurchLogs', mayReport, { en: 'Home Church Log', ar: 'سجل تغيير الكنيسة الأساسية' }],
      ['/Core/Report/RegistrationLog', mayReportAttendance, { en: 'Events Registration Log', ar: 'سجل الحجوزات' }],
      ['/Core/Report/ListUserAccessLogs', administrator, { en: 'User Access Log', ar: 'سجل دخول المستخدمين' }],
    ],
  ],
];

/** The reports that the caller may open; a card without any is left out. */
export function reportLinks(call: Call): ReportLinkDto[] {
  // The rights are checked before the texts are translated, and empty cards can be dropped only
  // after that. For example, a caller whose only right here is mayReportAttendance gets two cards:
  // Attendance with its three reports, and Logs with the registration log alone. Cards and reports
  // keep the order in which they are written above.
  return groups
    .map(([title, reports]) => ({
      Text: call.say(title),
      Children: reports.filter(([, right]) => right(call)).map(([Url, , text]) => ({ Url, Text: call.say(text) })),
    }))
    .filter(({ Children }) => Children.length);
}
