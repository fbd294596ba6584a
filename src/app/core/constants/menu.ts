import { Actions } from './actions';

const { Import } = Actions.Core;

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
    { url: 'Report', children: ['/Core/Report/', '/Meetings/Report/', '/Confessions/Report/'] },
    { url: 'FormsList', children: ['ListSubmissions'] },
    {
      url: 'Tools',
      children: [Import.pageUrl, Import.importAttendanceUrl, Import.importContactsUrl, Import.importContributionsUrl],
    },
  ],
} as const;
