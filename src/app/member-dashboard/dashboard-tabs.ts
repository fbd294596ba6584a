import type { Type } from '@angular/core';
import type { PermissionHolders } from '@app/core/permissions/permission-table';
import type { MemberModel } from '@app/people';
import type { IconReference } from '@app/shared/icon/icon-drawing';

/** The tabs stand in this order. */
export const TAB_LABELS = [
  'PersonalDetails',
  'Attendance',
  'Confession',
  'Notes',
  'Forms',
  'Contributions',
  'FollowUp',
  'Sms',
] as const;

export type DashboardTabLabel = (typeof TAB_LABELS)[number];

export interface TabHead {
  titleKey: string;
  icon: IconReference;
}

/** A tab's component is made when the tab is first chosen, loads its own data and lives until the dashboard closes. */
export interface DashboardTab extends TabHead {
  isPresent(rights: PermissionHolders): boolean;
  load(): Promise<Type<unknown>>;
  /** The inputs of the component; `isTabActive` says whether its tab is the selected one. */
  inputs(member: MemberModel, isTabActive: boolean): Record<string, unknown>;
}

export const DETAILS_TAB: TabHead = { titleKey: 'member.PersonalDetailsTab', icon: 'user' };

/** The tabs after the details. Each area keeps its tab's component in its own folder and adds its entry here. */
export const DASHBOARD_TABS: { readonly [Label in DashboardTabLabel]?: DashboardTab } = {
  Attendance: {
    titleKey: 'common.meetings',
    icon: 'calendar-check',
    isPresent: (rights) => rights.scheduleDates.viewAttendance || rights.scheduleDates.booking,
    load: () => import('@app/attendance/member-tab/meeting-dates.component').then((file) => file.MeetingDatesComponent),
    inputs: ({ Id, IsArchived, IsTempDeleted }, isTabActive) => ({
      memberId: Id,
      isArchivedOrTempDeleted: !!(IsArchived || IsTempDeleted),
      isTabActive,
    }),
  },

  Confession: {
    titleKey: 'confession.ConfessionTitle',
    icon: 'list',
    isPresent: (rights) => rights.confessions.read,
    load: () => import('@app/confessions/member-tab/confession-tab.component').then((file) => file.ConfessionTabComponent),
    inputs: ({ Id, IsArchived }) => ({ memberId: Id, isArchived: !!IsArchived }),
  },

  Notes: {
    titleKey: 'common.Notes',
    icon: 'sticky-note',
    isPresent: (rights) => rights.memberNotes.read,
    load: () => import('./notes/member-notes.component').then((file) => file.MemberNotesComponent),
    inputs: ({ Id, IsArchived }) => ({ memberId: Id, isArchived: !!IsArchived }),
  },

  Forms: {
    titleKey: 'common.forms',
    icon: 'list-alt',
    isPresent: (rights) => rights.forms.read,
    load: () => import('@app/forms/member-tab/member-forms.component').then((file) => file.MemberFormsComponent),
    inputs: ({ Id }) => ({ memberId: Id }),
  },

  Contributions: {
    titleKey: 'contributions.giving',
    icon: 'money-bill-alt',
    isPresent: (rights) => rights.contributions.read,
    load: () => import('@app/giving/screens').then((file) => file.GivingTabComponent),
    inputs: (member) => ({ member }),
  },

  FollowUp: {
    titleKey: 'common.followUps',
    icon: 'handshake',
    isPresent: (rights) => rights.followUp.canReadWithAnyLevel,
    load: () => import('@app/follow-up/tab/member-follow-ups.component').then((file) => file.MemberFollowUpsComponent),
    inputs: (member) => ({ member, isArchived: !!member.IsArchived }),
  },

  Sms: {
    titleKey: 'messagePage.newMessageModal.textMsgs',
    icon: 'sms',
    isPresent: (rights) => rights.members.sms,
    load: () => import('@app/communication/member-thread/member-sms.component').then((file) => file.MemberSmsComponent),
    inputs: ({ Id }) => ({ memberId: Id }),
  },
};
