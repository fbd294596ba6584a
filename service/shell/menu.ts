import { Constants } from '@app/core/constants/constants';
import { ServiceType } from '@app/core/enums/enums';
import { MenuItem } from '@app/core/state/user-settings';
import { mayDo } from '../account/access';
import { Role } from '../account/records';
import { isFeatureOn } from '../admin/features';
import { ChurchService } from '../admin/records';
import type { Store } from '../framework/store';
import { say, Text } from '../framework/text';
import { helpCode } from './help-items';

const { Constructs, Permissions } = Constants.Security;
const { Items } = Constants.Menu;

/** What only staff see, apart from the error pages. */
const STAFF_AREA = /^\/(Core(?!\/Error)|Meetings|Confessions|Admin|FormsList|list-elections|Account\/Users(Roles)?)([/?]|$)/;

/** A construct and the permissions on it of which one is enough. */
type Needs = [construct: string, ...permissions: string[]];

/** A page of the program: where it is, what the menu calls it and who may open it. */
interface Page {
  url: string;
  text: Text;
  icon?: string;
  key?: string;
  inTab?: boolean;
  /** Without it the page is open to everybody of the area. */
  needs?: Needs;
  /** Other rights that open the page itself, but none below it. */
  alsoFor?: Needs[];
  /** The menu lists it only in such a church service. */
  isListedIn?: (service: Readonly<ChurchService>) => boolean;
  /** A member's menu has it only where the church works with it; staff have no rights to what is switched off. */
  feature?: string;
  /** A group shows when one of its pages is open to the role, and leads there. */
  pages?: Page[];
}

const page = (url: string, en: string, ar: string, more: Omit<Page, 'url' | 'text'> = {}): Page => ({
  url,
  text: { en, ar },
  ...more,
});

const read = (construct: string): Needs => [construct, Permissions.Read];
const administration: Needs = [Constructs.Account, Permissions.Edit];
const eventReports: Needs = [Constructs.ScheduleDates, Permissions.Reports];

const notifications = page('/Core/Notifications', 'Notifications', 'الإشعارات', { icon: 'bell' });
const changePassword = page('/Account/ChangePassword', 'Change Password', 'تغيير كلمة المرور');

const staffPages: Page[] = [
  page('/Core/Dashboard', 'Dashboard', 'لوحة المتابعة', { icon: 'home', inTab: true }),
  page('/Core/Member/Index', 'People', 'الأشخاص', { icon: 'users', inTab: true, needs: read(Constructs.Members) }),
  page('/Core/Group', 'Groups', 'المجموعات', { icon: 'users-class', needs: read(Constructs.Groups) }),
  page('/Core/Event', 'Events', 'الأحداث', { icon: 'calendar-check', inTab: true, needs: read(Constructs.ScheduleDates) }),
  page('/Core/Calendar', 'Calendar', 'التقويم', { icon: 'calendar-alt', needs: read(Constructs.Calendar) }),
  page('/Core/FollowUp', 'Follow Up', 'الافتقاد', {
    icon: 'handshake',
    needs: [Constructs.FollowUp, Permissions.Read, Permissions.readMine, Permissions.readCreatedByMe],
  }),
  page('/FormsList', 'Forms', 'الاستمارات', {
    icon: 'list-alt',
    needs: [Constructs.Forms, Permissions.Read, Permissions.groupLeaderView],
  }),
  page('/Confessions/Confession', 'Confessions', 'الاعترافات', {
    icon: 'pray',
    key: Items.ConfessionsItem,
    pages: [
      page('/Confessions/Confession', 'Confessions', 'الاعترافات', { needs: read(Constructs.Confessions) }),
      page('/Confessions/ConfessionsWaiting', 'Waiting List', 'قائمة الانتظار', { needs: read(Constructs.WaitingList) }),
    ],
  }),
  page('/Core/Report', 'Reports', 'التقارير', {
    icon: 'chart-bar',
    needs: [Constructs.Members, Permissions.Reports],
    alsoFor: [eventReports, read(Constructs.FollowUp), read(Constructs.Confessions), administration],
  }),
  notifications,
  page('', 'Member Access', 'منطقة الأعضاء', {
    key: Items.MemberAccessMenuItem,
    pages: [
      page('/Core/MemberAccess', 'Settings', 'الإعدادات', { needs: administration }),
      page('/Core/MemberRequests', 'Requests', 'الطلبات', { needs: read(Constructs.MemberAccess) }),
      page('/articles', 'Articles', 'المقالات', { needs: read(Constructs.Posts) }),
      page('/list-elections', 'Elections', 'الانتخابات', { needs: read(Constructs.Election) }),
    ],
  }),
  page('', 'Contributions', 'العطاء', {
    key: Items.ContributionsItem,
    pages: [
      page('/Core/Contributions', 'Contributions', 'العطاء', { needs: read(Constructs.Contributions) }),
      page('/Core/Contributions/Add', 'Add Contributions', 'إضافة تبرعات', {
        needs: [Constructs.Contributions, Permissions.Add],
      }),
      page('/Core/Contributions/OnlineGiving', 'Online Giving', 'العطاء الإلكتروني', {
        needs: [Constructs.Contributions, Permissions.OnlineGiving],
      }),
      page('/Core/Contributions/Funds', 'Funds', 'الصناديق', { needs: read(Constructs.Contributions) }),
      page('/Core/Contributions/Batches', 'Batches', 'الحوافظ', { needs: read(Constructs.Contributions) }),
      page('/Core/Contributions/PaymentMethods', 'Payment Methods', 'طرق الدفع', { needs: read(Constructs.Contributions) }),
      page('/Core/Contributions/Envelopes', 'Envelopes', 'الأظرف', { needs: [Constructs.Contributions, Permissions.Envelopes] }),
    ],
  }),
  page('', 'Users & Roles', 'المستخدمون والأدوار', {
    key: Items.UsersRolesItem,
    pages: [
      page('/Account/Users', 'Users', 'المستخدمون', { needs: read(Constructs.Account) }),
      page('/Account/UsersRoles', 'Roles & Permissions', 'الأدوار والصلاحيات', { needs: administration }),
    ],
  }),
  page('', 'Settings', 'الإعدادات', {
    key: Items.UserSettingsItem,
    pages: [
      page('/Core/Settings', 'General Settings', 'الإعدادات العامة', { needs: administration }),
      page('/Core/Churches', 'Churches', 'الكنائس', {
        needs: [Constructs.AccountOwner, Permissions.Read],
        isListedIn: (service) => service.ServiceType === ServiceType.Diocese,
      }),
      page('/Core/ChurchSettings', 'Church Settings', 'إعدادات الكنيسة', {
        needs: administration,
        isListedIn: (service) => service.ServiceType === ServiceType.Church && service.ParentId !== null,
      }),
      page('/Core/ManageMemberFields', 'Profile Fields', 'بيانات الأشخاص', { needs: administration }),
      page('/Core/NotificationsSettings', 'Notification Settings', 'إعدادات الإشعارات'),
      page('/Core/Integration', 'Integrations', 'الربط مع خدمات أخرى', { needs: administration }),
      page('/Core/Tools', 'Tools', 'الأدوات', {
        needs: [Constructs.Members, Permissions.Import, Permissions.Merge],
        alsoFor: [
          [Constructs.Contributions, Permissions.Add, Permissions.Envelopes],
          [Constructs.Groups, Permissions.Edit],
        ],
      }),
      changePassword,
    ],
  }),
];

/** Staff come here by the reminder of their own service. */
const volunteering = page('/member-volunteers', 'Volunteering', 'التطوع', {
  icon: 'hand-holding-heart',
  feature: Constructs.ScheduleDates,
});

/** Pages that are reached from others; the menu only knows their titles. */
const hiddenStaffPages: Page[] = [
  page('/Core/Member', 'People', 'الأشخاص', { needs: read(Constructs.Members) }),
  page('/Core/MemberAccess/builder', 'Start Pages', 'الصفحات الرئيسية', { needs: administration }),
  page('/profile', 'My Profile', 'ملفي الشخصي'),
  volunteering,
  page('/Admin/Index', 'Administration', 'الإدارة', { needs: administration }),
  page('/Admin/ChurchServices', 'Church Services', 'الكنائس والخدمات', { needs: administration }),
  page('/Core/Import', 'Import People', 'استيراد الأشخاص', { needs: [Constructs.Members, Permissions.Import] }),
  page('/Core/Import/contacts', 'Import Contacts', 'استيراد جهات الاتصال', { needs: [Constructs.Members, Permissions.Import] }),
  page('/Core/Import/Attendance', 'Import Attendance', 'استيراد الحضور', { needs: [Constructs.Members, Permissions.Import] }),
  page('/Core/Import/Contributions', 'Import Contributions', 'استيراد العطاء', {
    needs: [Constructs.Contributions, Permissions.Add],
  }),
  page('/Core/Import/Envelopes', 'Import Envelopes', 'استيراد الأظرف', {
    needs: [Constructs.Contributions, Permissions.Envelopes],
  }),
  page('/Core/Member/Merge', 'Merge Duplicates', 'دمج المكررين', { needs: [Constructs.Members, Permissions.Merge] }),
  page('/Core/Member/transfer', 'Transfer People', 'نقل الأشخاص', { needs: [Constructs.Groups, Permissions.Edit] }),
];

/** The door, and reports that the calendar or a notification leads to or that tell of an area: they open without the right to the others. */
const linkedPages: Omit<Page, 'text'>[] = [
  {
    url: '/Meetings/Schedule/QuickAttendance',
    needs: [Constructs.ScheduleDates, Permissions.CheckIn, Permissions.ViewAttendance],
  },
  { url: '/Core/Report/Birthday', needs: [Constructs.Members, Permissions.Reports, Permissions.Read] },
  { url: '/Core/Report/SMS', needs: [Constructs.Members, Permissions.Reports, Permissions.SMS] },
  { url: '/Core/Report/RegistrationLog', needs: eventReports },
  { url: '/Core/Report/FollowUp', needs: read(Constructs.FollowUp) },
  { url: '/Core/Report/FollowUpStatistics', needs: read(Constructs.FollowUp) },
  { url: '/Core/Report/ListUserAccessLogs', needs: administration },
];

const memberPages: Page[] = [
  page('/home', 'Home', 'الرئيسية', { icon: 'home', inTab: true }),
  page('/events', 'Events', 'الأحداث', { icon: 'calendar-alt', inTab: true, feature: Constructs.ScheduleDates }),
  page('/bookings', 'My Bookings', 'حجوزاتي', { icon: 'ticket-alt', feature: Constructs.ScheduleDates }),
  page('/articles', 'Articles', 'المقالات', { icon: 'newspaper', feature: Constructs.Posts }),
  page('/groups', 'Groups', 'المجموعات', { icon: 'users-class' }),
  page('/member-directory', 'Member Directory', 'دليل الأعضاء', { icon: 'address-book', inTab: true }),
  page('/givings', 'My Giving', 'عطائي', {
    icon: 'donate',
    needs: [Constructs.MyProfile, Permissions.myGiving],
    feature: Constructs.Contributions,
  }),
  volunteering,
  notifications,
  page('', 'Settings', 'الإعدادات', {
    key: Items.UserSettingsItem,
    pages: [
      page('/payments', 'Payment Methods', 'طرق الدفع', { needs: [Constructs.MyProfile, Permissions.myGiving] }),
      page('/notification-settings', 'Notification Settings', 'إعدادات الإشعارات'),
      changePassword,
    ],
  }),
];

const hiddenMemberPages: Page[] = [page('/profile', 'My Profile', 'ملفي الشخصي')];

export function menuItems(
  store: Store,
  role: Readonly<Role>,
  isMember: boolean,
  language: string,
  service: Readonly<ChurchService>,
): MenuItem[] {
  return itemsOf(listedIn(store, service, isMember ? memberPages : staffPages), role, language);
}

export function hiddenItems(role: Readonly<Role>, isMember: boolean, language: string): MenuItem[] {
  return itemsOf(isMember ? hiddenMemberPages : hiddenStaffPages, role, language);
}

/** What the staff's page with this path is called. */
export function pageTitle(url: string): Text {
  return [...staffPages, ...hiddenStaffPages].flatMap(withPages).find((one) => one.url === url)!.text;
}

export function dashboardUrl(isMember: boolean): string {
  return (isMember ? memberPages : staffPages)[0].url;
}

/** Whether the role may open the path. Paths that no page of the menu stands for are left to the methods behind them. */
export function mayOpen(role: Readonly<Role>, isMember: boolean, path: string): boolean {
  const own = isMember ? [...memberPages, ...hiddenMemberPages] : [...staffPages, ...hiddenStaffPages];
  const [closest] = [...own.flatMap(withPages), ...(isMember ? [] : linkedPages)]
    .filter((one) => leadsTo(one, path))
    .sort((a, b) => b.url.length - a.url.length);
  return closest ? isOpenTo(closest, role, path) : !(isMember && STAFF_AREA.test(path));
}

function itemsOf(pages: Page[], role: Readonly<Role>, language: string): MenuItem[] {
  return pages
    .map((one) => ({ one, open: one.pages?.filter((inner) => isOpenTo(inner, role)) }))
    .filter(({ one, open }) => (open ? open.length > 0 : isOpenTo(one, role)))
    .map(({ one, open }) => ({
      Key: one.key ?? one.url,
      Url: one.url && (open?.[0].url ?? one.url),
      Text: say(one.text, language),
      Icon: one.icon ?? '',
      HelpIconTag: helpCode(one.url),
      InTab: one.inTab ?? false,
      Children: itemsOf(one.pages ?? [], role, language),
    }));
}

function listedIn(store: Store, service: Readonly<ChurchService>, pages: Page[]): Page[] {
  return pages
    .filter((one) => one.isListedIn?.(service) ?? true)
    .filter(({ feature }) => !feature || isFeatureOn(store, service, feature))
    .map((one) => ({ ...one, pages: one.pages && listedIn(store, service, one.pages) }));
}

function isOpenTo({ url, needs, alsoFor }: Omit<Page, 'text'>, role: Readonly<Role>, path = url): boolean {
  const holds = ([construct, ...permissions]: Needs) => permissions.some((permission) => mayDo(role, construct, permission));
  return !needs || holds(needs) || (!!alsoFor?.some(holds) && [url, `${url}/Index`].includes(path));
}

function withPages(one: Page): Page[] {
  return one.pages ?? [one];
}

function leadsTo({ url }: Pick<Page, 'url'>, path: string): boolean {
  return path === url || path.startsWith(`${url}/`) || path.startsWith(`${url}?`);
}
