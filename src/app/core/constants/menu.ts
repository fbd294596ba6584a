import { Actions } from './actions';

const { Report, Import } = Actions.Core;
const MeetingReport = Actions.Meeting.Report;
const ConfessionReport = Actions.Confession.Report;

export const Menu = {
  /** Items that the menu treats apart from the server's list. */
  Items: {
    SmsItem: 'smsItem',
    AdminItem: 'adminItem',
    UserSettingsItem: 'userSettingsItem',
    UsersRolesItem: 'usersRolesItem',
    ContributionsItem: 'ContributionsItem',
    MemberAccessMenuItem: 'memberAccessMenuItem',
    ConfessionsItem: 'ConfessionsItem',
  },
  /** The item whose path contains `url` stays active on the pages in `children`, which have no item of their own. */
  ChildUrlsNotDisplayedInMenu: [
    { url: 'Event', children: ['EventDetails', 'Instances', 'QuickAttendance'] },
    {
      url: 'Report',
      children: [
        Report.marriage,
        Report.Birthday.pageUrl,
        Report.followUpReport,
        MeetingReport.checkIn,
        Report.family,
        MeetingReport.session,
        Report.geographicalDistribution,
        MeetingReport.recurringReportUrl,
        MeetingReport.instanceReportUrl,
        Report.newMembersRate,
        MeetingReport.attendanceRate,
        ConfessionReport.Confession.pageUrl,
        Report.smsUrl,
        ConfessionReport.lateConfessionMembers,
        Report.email,
        Report.notification,
        Report.archivedMembers,
        Report.peopleCount,
        Report.listUserAccessLogs,
        Report.logReport,
        Report.registrationLogReport,
        Report.households,
        ConfessionReport.confessionRate,
        Report.followUpStatisticsUrl,
        Report.deleteReport,
        Report.homeChurchLogsUrl,
      ],
    },
    { url: 'FormsList', children: ['ListSubmissions'] },
    {
      url: 'Tools',
      children: [Import.pageUrl, Import.importAttendanceUrl, Import.importContactsUrl, Import.importContributionsUrl],
    },
  ],
} as const;
