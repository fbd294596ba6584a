import { Constants } from '@app/core/constants/constants';
import { Call } from '../framework/call';
import { ownWords } from '../framework/own-words';
import { Text } from '../framework/text';
import type { Role } from './records';

const { Constructs, DefaultRoles, Permissions: may } = Constants.Security;

/** The rows of the role editor, in their order. Ownership isn't among them: it can't be put into a role. */
export const constructNames: Record<string, Text> = {
  [Constructs.Members]: { en: 'People', ar: 'الأشخاص' },
  [Constructs.MemberNotes]: { en: 'Notes', ar: 'الملاحظات' },
  [Constructs.contacts]: { en: 'Contacts', ar: 'جهات الاتصال' },
  [Constructs.Groups]: { en: 'Groups', ar: 'المجموعات' },
  [Constructs.Ministry]: { en: 'Ministries', ar: 'الخدمات' },
  [Constructs.ScheduleDates]: { en: 'Events', ar: 'الأحداث' },
  [Constructs.Calendar]: { en: 'Calendar', ar: 'التقويم' },
  [Constructs.FollowUp]: { en: 'Follow Up', ar: 'الافتقاد' },
  [Constructs.Forms]: { en: 'Forms', ar: 'الاستمارات' },
  [Constructs.Contributions]: { en: 'Contributions', ar: 'العطاء' },
  [Constructs.Confessions]: { en: 'Confessions', ar: 'الاعترافات' },
  [Constructs.ConfessionsNotes]: { en: 'Confession Notes', ar: 'ملاحظات الاعتراف' },
  [Constructs.SpritualExercises]: { en: 'Spiritual Exercises', ar: 'التداريب الروحية' },
  [Constructs.WaitingList]: { en: 'Waiting List', ar: 'قائمة الانتظار' },
  [Constructs.MemberAccess]: { en: 'Member Requests', ar: 'طلبات الأعضاء' },
  [Constructs.Posts]: { en: 'Articles', ar: 'المقالات' },
  [Constructs.Election]: { en: 'Elections', ar: 'الانتخابات' },
  [Constructs.Account]: { en: 'Users and Settings', ar: 'المستخدمون والإعدادات' },
  [Constructs.MyProfile]: { en: 'My Profile', ar: 'ملفي الشخصي' },
};

const permissionNames: Record<string, Text> = {
  [may.Read]: { en: 'View', ar: 'عرض' },
  [may.Add]: { en: 'Add', ar: 'إضافة' },
  [may.Edit]: { en: 'Edit', ar: 'تعديل' },
  [may.Delete]: { en: 'Delete', ar: 'حذف' },
  [may.SMS]: { en: 'Text', ar: 'رسائل نصية' },
  [may.Email]: { en: 'Email', ar: 'بريد إلكتروني' },
  [may.Notification]: { en: 'Notify', ar: 'إشعارات' },
  [may.Archive]: { en: 'Archive', ar: 'أرشفة' },
  [may.Merge]: { en: 'Merge', ar: 'دمج' },
  [may.Import]: { en: 'Import', ar: 'استيراد' },
  [may.ViewAttendance]: { en: 'View Attendance', ar: 'عرض الحضور' },
  [may.CheckIn]: { en: 'Check In', ar: 'تسجيل الحضور' },
  [may.Letter]: { en: 'Letters', ar: 'خطابات' },
  [may.Booking]: { en: 'Register', ar: 'الحجز', as: 'Register for events' },
  [may.cancelBooking]: { en: 'Cancel Registration', ar: 'إلغاء الحجز' },
  [may.myGiving]: { en: 'My Giving', ar: 'عطائي' },
  [may.Link]: { en: 'Link', ar: 'ربط' },
  [may.Accept]: { en: 'Accept', ar: 'قبول' },
  [may.Reject]: { en: 'Reject', ar: 'رفض' },
  [may.Export]: { en: 'Export', ar: 'تصدير' },
  [may.AdvancedSearch]: { en: 'Advanced Search', ar: 'بحث متقدم' },
  [may.Reports]: { en: 'Reports', ar: 'تقارير' },
  [may.OnlineGiving]: { en: 'Online Giving', ar: 'العطاء الإلكتروني' },
  [may.Envelopes]: { en: 'Envelopes', ar: 'الأظرف' },
  [may.AddMembers]: { en: 'Add People', ar: 'إضافة أشخاص' },
  [may.RemoveMembers]: { en: 'Remove People', ar: 'إزالة أشخاص' },
  [may.communicateWzParents]: { en: 'Write to Parents', ar: 'مراسلة أولياء الأمور' },
  [may.communicateWzChildren]: { en: 'Write to Children', ar: 'مراسلة الأبناء' },
  [may.readMine]: { en: 'View Assigned to Me', ar: 'عرض المسند إليّ' },
  [may.readCreatedByMe]: { en: 'View Created by Me', ar: 'عرض ما أنشأته' },
  [may.editActions]: { en: 'Edit Actions', ar: 'تعديل الإجراءات' },
  [may.groupLeaderView]: { en: 'View as Leader', ar: 'عرض كأمين مجموعة' },
  [may.volunteers]: { en: 'Volunteers', ar: 'المتطوعون' },
  [may.Refuse]: { en: 'Refuse', ar: 'استبعاد' },
};

const MANAGE: Text = { en: 'Manage', ar: 'إدارة' };

/** A right is named after what it allows: on forms that is everything. */
export function permissionName(construct: string, slug: string): Text {
  return construct === Constructs.Forms && slug === may.Read ? MANAGE : permissionNames[slug];
}

/** What a new account's roles are called, by their slugs. They are stored in English and read in everybody's own language. */
export const defaultRoleNames = {
  [DefaultRoles.Owner]: { en: 'Account Owner', ar: 'مالك الحساب' },
  [DefaultRoles.Admin]: { en: 'Administrator', ar: 'مسؤول' },
  'group-leader': { en: 'Group Leader', ar: 'أمين مجموعة' },
  [DefaultRoles.Member]: { en: 'Member Access', ar: 'عضو', as: 'Member Access as a role' },
} satisfies Record<string, Text>;

const usualNames: Record<string, Text | undefined> = defaultRoleNames;

export function roleName(call: Call, { Slug, Name }: Readonly<Role>): string {
  const usual = usualNames[Slug];
  return usual?.en === Name ? call.say(usual) : Name;
}

/** The name to store: a default role that was saved with its usual name keeps it for every language. */
export function storedRoleName({ Slug }: Readonly<Role>, written: string): string {
  const usual = usualNames[Slug];
  return usual && written ? ownWords(written, (say) => say(usual)) || usual.en : written;
}

/** By the role's slug. */
export const roleDescriptions: Record<string, Text | undefined> = {
  [DefaultRoles.Owner]: {
    en: 'May do everything, and alone may close the account.',
    ar: 'صلاحيات كاملة، وإغلاق الحساب لهذا الدور وحده.',
  },
  [DefaultRoles.Admin]: {
    en: 'Manages everything here and in the ministries below, except the account itself.',
    ar: 'إدارة كل شيء هنا وفي الخدمات التابعة، باستثناء الحساب نفسه.',
  },
  [DefaultRoles.Member]: { en: 'What members see and do in the member area.', ar: 'ما يراه الأعضاء ويفعلونه في منطقة الأعضاء.' },
};
