/**
 * Gathers the paths of screens and server methods into nested constant records, built once when
 * the module loads. Two small helpers join a base path to short method names, and this type keeps
 * the caller's own keys on the result, so that a misspelled key fails to compile. The groups for
 * each area are put together first and then exposed through `Actions`; the notice pages and
 * `AppURLs` stand beside it as records of their own. Entries written out by hand are kept exactly
 * as typed, whether or not they begin with a slash.
 */
type Paths<Names> = { readonly [Name in keyof Names]: string };

/** One path for each of a controller's methods: the base, "/" and the method's name. */
function methods<Names extends Record<string, string>>(base: string, names: Names): Paths<Names> {
  // The keys stay and only the values change: with the base "/Core/Group", the entry `newGroupUrl:
  // 'New'` becomes `newGroupUrl: '/Core/Group/New'`. Nothing is trimmed or normalized, so a base
  // that ended in "/" would give a double slash, and a base without a leading one, such as
  // "elections", gives the relative path "elections/result". The cast is needed because
  // `Object.fromEntries` forgets which keys it was given; without it callers would lose the check
  // of their names.
  return Object.fromEntries(Object.entries(names).map(([name, method]) => [name, `${base}/${method}`])) as Paths<Names>;
}

/** A controller's methods together with its own page. */
function page<Names extends Record<string, string>>(pageUrl: string, names: Names): Paths<Names> & { readonly pageUrl: string } {
  // The base serves twice, as the page's own address and as the start of each method's path:
  // `page('/Core', { Index: 'QR' })` gives `pageUrl` "/Core" and `Index` "/Core/QR". The methods
  // are spread last, so an entry named `pageUrl` among the names would replace the base. Where the
  // base is no page of its own, or the page's path is written differently, the groups call
  // `methods` instead.
  return { pageUrl, ...methods(pageUrl, names) };
}

/**
 * Stands outside the record because an object literal can't read its own entries while it is being
 * built. Both the giving page and its settings page start from it, so a change here moves the two
 * together.
 */
const onlineGivingUrl = '/Core/Contributions/OnlineGiving';

/**
 * Groups that need more than one base spread several results into one record, and there a later
 * entry replaces an earlier one of the same name. `Member` therefore uses distinct keys for its
 * two bases: `editPageUrl` is "/Core/Member/Edit" and `editMemberPageUrl` is
 * "/Member/Profile/Edit". Entries beside a spread don't get the base: `manageFundUrl` stays the
 * bare "ManageFund", and `eventVolunteersUrl` stays "eventVolunteers". `as const` makes the
 * entries read-only for the compiler and keeps the literal types of handwritten strings, while
 * paths that the helpers build are typed as plain `string`.
 */
const Core = {
  Dashboard: page('/Core/Dashboard', {
    listFollowUpUrl: 'ListFollowUp',
    getDashboardWidgetsUrl: 'GetDashboardWidgets',
    showHideWidgetsUrl: 'ShowHideWidgets',
  }),
  Group: methods('/Core/Group', {
    newGroupUrl: 'New',
    editGroupUrl: 'Edit',
    transferMembersUrl: 'TransferMembers',
    listGroupUrl: 'List',
    deleteGroupUrl: 'Delete',
  }),
  QR: page('/Core', { Index: 'QR' }),
  Member: {
    controllerName: '/Core/Member',
    ...page('/Core/Member', {
      newMember: 'New',
      mergeMember: 'Merge',
      transferMember: 'transfer',
      memberSendSMSPageUrl: 'SendSmsToMember',
      memberDeletePageUrl: 'Delete',
      memberRemovePageUrl: 'Remove',
      toggleArchiveMemberUrl: 'ToggleArchiveMember',
      editPageUrl: 'Edit',
      updateUrl: 'Update',
      createUrl: 'Create',
      editMemberNoteUrl: 'GetMemberNote',
      addNewMemberNoteUrl: 'AddMemberNote',
      deleteMemberNoteUrl: 'DeleteMemberNote',
      updateMemberNoteUrl: 'UpdateMemberNote',
      listMembersNotesUrl: 'ListMembersNotes',
      listMemberUrl: 'ListMembers',
      getMemberMeetingsInfoUrl: 'GetMemberMeetingsInfo',
      getMemberConfessionInfoUrl: 'GetMemberConfessionInfo',
      getMemberDashboardUrl: 'MemberDashboard',
      initMembersPageUrl: 'InitMembersPage',
      listMinistries: 'ListMinistries',
      getAdvancedFilterByIdUrl: 'GetAdvancedFilterById',
      copyMembersToCurrentChurchServiceUrl: 'CopyMembersToCurrentChurchService',
      restoreDeletedMember: 'RestoreDeletedMember',
      uploadTempQrBackgroundImage: 'UploadTempQrBackgroundImage',
    }),
    memberAccessUrl: '/Member/Profile',
    ...methods('/Member/Profile', {
      editMemberPageUrl: 'Edit',
      updateMemberPageUrl: 'Update',
      profileDashboardUrl: 'MemberProfile',
    }),
    manageContactUrl: 'manageContact',
  },
  FollowUp: page('/Core/FollowUp', {
    readFollowUpUrl: 'Read',
    listFollowUpUrl: 'List',
    editFollowUpUrl: 'EditFollowUp',
    newFollowUpUrl: 'NewFollowUp',
    createFollowUpUrl: 'Create',
    updateFollowUpUrl: 'Update',
    deleteFollowUpUrl: 'Delete',
    detailsFollowUpUrl: 'ViewFollowUpDetails',
    isFollowUpActionNameExistUrl: 'IsFollowUpActionNameExist',
    createFollowUpActionUrl: 'CreateFollowUpAction',
    updateFollowUpActionUrl: 'UpdateFollowupAction',
    deleteFollowUpActionUrl: 'DeleteFollowUpAction',
    bulkFollowUpsActionUrl: 'BulkFollowUpsAction',
  }),
  Report: {
    ...page('/Core/Report', {
      index: 'Index',
      logReport: 'Log',
      registrationLogReport: 'RegistrationLog',
      deleteReport: 'ListDeletedMember',
      listUserAccessLogs: 'ListUserAccessLogs',
      memberReportActions: 'MemberReportActions',
      saveChurchServiceReport: 'Create',
      deleteCustomReportUrl: 'Delete',
      newMembersRateApiUrl: 'NewMembersRateRead',
      listFamiliesUrl: 'ListFamilies',
      followUpReport: 'FollowUp',
      newFollowUpSmsUrl: 'NewFollowUpSms',
      newMemberMarriageSmsUrl: 'NewMemberMarriageSms',
      newCustomReportSmsUrl: 'SendSmsToFilteredMembers',
      smsUrl: 'SMS',
      followUpStatisticsUrl: 'FollowUpStatistics',
      newMembersRate: 'NewMembersRate',
      geographicalDistribution: 'GeographicalDistribution',
      archivedMembers: 'ArchivedMembers',
      email: 'Email',
      notification: 'Notification',
      peopleCount: 'PeopleCount',
      households: 'households',
      family: 'Family',
      marriage: 'Marriage',
      homeChurchLogsUrl: 'HomeChurchLogs',
    }),
    Birthday: { pageUrl: '/Core/Report/Birthday' },
  },
  Calendar: page('/Core/Calendar', { calendarUrl: 'Read' }),
  PublicCalendar: { ...page('/Public/Calendar', { publicEventsUrl: 'Events' }), calendarPath: 'Calendar' },
  MemberRequests: { pageUrl: '/Core/MemberRequests' },
  MemberAccess: { pageUrl: '/Core/MemberAccess' },
  MemberAccessSettings: {
    controllerName: '/Core/MemberAccessSettings',
    ...methods('/Core/MemberAccessSettings', {
      getAvailableMembersToPendingApprovalConnect: 'GetAvailableMembersToPendingApprovalConnect',
    }),
  },
  Settings: {
    ...page('/Core/Settings', { areaUrl: 'ListAreas' }),
    // The menu looks for the first two inside the current path, so they are shorter than the pages' own routes.
    notificationsSettingPageUrl: 'Core/NotificationsSetting',
    manageMemberFieldPageUrl: 'Core/ManageMemberField',
    churchesPageUrl: 'Core/Churches',
    toolsPageUrl: 'Core/Tools',
  },
  Import: page('/Core/Import', {
    indexUrl: 'Index',
    importContactsUrl: 'contacts',
    importAttendanceUrl: 'Attendance',
    importContributionsUrl: 'Contributions',
  }),
  Communication: page('/Core/Communication', {
    uploadVoiceFile: 'SaveVoiceFile',
    LogSendSmsFromMobileUrl: 'LogSendSmsFromMobile',
    listSmsUrl: 'List',
    deleteSmsUrl: 'DeleteSMS',
    deleteEmailUrl: 'DeleteEmail',
    sendEmailUrl: 'SendEmail',
    uploadEmailAttachment: 'UploadEmailAttachment',
  }),
  Event: {
    ...page('/Core', {
      eventsListPageUrl: 'Event',
      eventDetailsPageUrl: 'EventDetails',
      eventInstancesPageUrl: 'Instances',
    }),
    eventParticipantsBulkActionsUrl: 'Meetings/EventParticipantBulkOperation/EventParticipantsBulkActions',
    uploadPhotoUrl: 'Meetings/Event/UploadFile',
    eventVolunteersUrl: 'eventVolunteers',
  },
  Integration: page('/Core', {
    integrationsListPageUrl: 'Integration',
    newIntegrationUrl: 'NewIntegration',
    EditIntegrationUrl: 'EditIntegration',
  }),
  Forms: {
    ...page('/Core/Form', { uploadPhotoUrl: 'UploadFile' }),
    formsPageUrl: '/FormsList',
    addNewFormUrl: 'Forms/New',
  },
  Contributions: {
    pageUrl: '/Core/Contributions',
    onlineGivingUrl,
    onlineGivingSettingsUrl: `${onlineGivingUrl}/Settings`,
    manageFundUrl: 'ManageFund',
    manageContributionUrl: 'ManageContribution',
    manageBatchUrl: 'ManageBatch',
  },
  ImportContributions: page('/Core/ImportContribution', { uploadDataFileUrl: 'UploadDataFile' }),
  ImportEnvelopes: page('/Core/ImportEnvelopes', { uploadDataFileUrl: 'UploadDataFile' }),
} as const;

/**
 * `publicEventsUrl` ends in a slash so that an id can be put right behind it: 12 gives
 * "events/12". In `Schedule` the address "/Meetings/Schedule" is written twice, for
 * `scheduleIndexUrl` and as the base that also becomes `pageUrl`, so both have to change together.
 * In `Report`, `attendanceRateApiUrl` and `attendanceRate` differ only in the ending "Read" of
 * their paths; mixing them up still compiles, since both are strings.
 */
const Meeting = {
  /** The id of a public occurrence follows. */
  publicEventsUrl: 'events/',
  Schedule: {
    scheduleIndexUrl: '/Meetings/Schedule',
    ...page('/Meetings/Schedule', {
      listDashboardSchedulesUrl: 'ListDashboardSchedules',
      newSchedule: 'New',
      editScheduleContentUrl: 'Edit',
      editEventInstanceUrl: 'EditInstance',
      quickAttendanceContentUrl: 'QuickAttendance',
      deleteSchedule: 'DeleteSchedule',
      deleteSessionUrl: 'DeleteSessionJson',
      listMemberSchedulesUrl: 'ListMemberSchedules',
      exportMemberSchedulesUrl: 'ExportMemberSchedules',
    }),
  },
  Report: page('/Meetings/Report', {
    attendanceRateApiUrl: 'AttendanceRateRead',
    attendanceDataReportActionsUrl: 'AttendanceDataReportActions',
    exportCheckInReportUrl: 'ExportAttendanceDataReport',
    newSmsCheckInReportUrl: 'NewFollowUpSms',
    recurringReportUrl: 'Recurring',
    instanceReportUrl: 'Instance',
    attendanceRate: 'AttendanceRate',
    session: 'Session',
    checkIn: 'CheckIn',
  }),
  EventReports: page('/Meetings/EventReports', {
    eventGenderAttendanceRatesUrl: 'GetEventGenderAttendanceRates',
    eventAttendanceCountInEveryInstanceUrl: 'GetNumberOfAttendanceChart',
    getGroupsAttendanceStatisticsUrl: 'GetGroupsAttendanceStatistics',
    getScheduleAttendedMembersBulkActions: 'ScheduleAttendedMembersBulkActions',
  }),
  ImportAttendance: page('/Meetings/ImportAttendance', { uploadDataFileUrl: 'UploadDataFile' }),
} as const;

/**
 * `Confessions` is built with `methods` and so has no `pageUrl`; its page is `confessionPageUrl`,
 * which has no leading slash, unlike the method paths beside it. The other groups do have a
 * `pageUrl`. `Report.Confession` is a nested record rather than a path, so its address is read as
 * `Report.Confession.pageUrl`, while `Report.confessionRate` is a string at once.
 */
const Confession = {
  Confessions: {
    ...methods('/Confessions/Confession', {
      newConfessionUrl: 'NewConfession',
      listSpiritualExercises: 'ListSpiritualExercises',
      listConfessionsUrl: 'List',
      createConfessionUrl: 'CreateConfession',
      updateConfessionUrl: 'UpdateConfession',
      updateConfessionSettingsUrl: 'UpdateConfessionNotificationSettings',
      getConfessionDetailsUrl: 'EditConfession',
      deleteConfessionUrl: 'Delete',
      getMemberLastConfessionInfromationUrl: 'GetMemberLastConfessionInfromation',
    }),
    confessionPageUrl: 'Confessions/Confession',
  },
  SpiritualExercise: { pageUrl: '/Confessions/SpiritualExercise' },
  confessionsWaiting: page('/Confessions/ConfessionsWaiting', {
    createConfessionWaitingUrl: 'New',
    updateSequenceNumberUrl: 'UpdateWaitingSequence',
    attendUrl: 'Attended',
    listConfessionWaitingUrl: 'List',
    deleteConfessionWaitingUrl: 'Delete',
    editConfessionWaitingUrl: 'Edit',
    updateConfessionWaitingUrl: 'Update',
  }),
  Report: {
    ...page('/Confessions/Report', {
      confessionRateUrl: 'ConfessionRateRead',
      newConfessionSmsUrl: 'NewConfessionSms',
      lateConfessionMembersActionsUrl: 'LateConfessionMembersActions',
      lateConfessionMembers: 'LateConfessionMembers',
      confessionRate: 'ConfessionRate',
    }),
    Confession: { pageUrl: '/Confessions/Report/Confession' },
  },
} as const;

/**
 * No group here has a `pageUrl`, because "/Account" and "/Core/Role" serve only as bases for the
 * paths below them. `ChangePassword` and `Users` share the first base. The two entries about roles
 * lie under different ones: `Users.UserRolePageUrl` is "/Account/UsersRoles", whereas the methods
 * in `UsersRoles` begin with "/Core/Role". Keys needn't resemble their paths either:
 * `updateUserUrl` in `UsersRoles` leads to "/Core/Role/UpdateUserRole".
 */
const Account = {
  loginUrl: '/Account/Login',
  ChangePassword: methods('/Account', { changePasswordUrl: 'ChangePassword' }),
  Users: methods('/Account', {
    deleteUserUrl: 'DeleteMembership',
    usersPageUrl: 'Users',
    newUserUrl: 'NewUser',
    inviteUsersUrl: 'InviteUsers',
    editUserUrl: 'EditUser',
    UserRolePageUrl: 'UsersRoles',
  }),
  UsersRoles: methods('/Core/Role', {
    deleteUserRoleUrl: 'DeleteRole',
    newUserRoleUrl: 'NewUserRole',
    editUserRoleUrl: 'EditUserRole',
    roleDetailsUrl: 'RoleDetails',
    updateUserUrl: 'UpdateUserRole',
    getUserRolesUrl: 'GetServiceUserRoles',
  }),
} as const;

/**
 * Paths of the program's screens and of the server's methods. Letter case and slashes at either end
 * belong to a path: one without a leading "/" is relative, or a fragment that the menu looks for.
 */
export const Actions = {
  Core,
  Meeting,
  Confession,
  Account,
  CustomRegister: { pageUrl: '/Register' },
  OldFamilyRegister: { pageUrl: '/FamilyRegister' },
  MemberAccess: {
    profile: '/profile',
    memberDirectory: 'member-directory',
    payments: '/payments',
    groups: '/groups',
    notificationSettings: '/notification-settings',
  },
  Forms: { pageUrl: 'forms' },
  Blog: { pageUrl: 'articles', publicUrl: 'public/articles', addBlogUrl: 'articles/add', duplicateBlogUrl: 'duplicate' },
  Elections: {
    listElections: 'list-elections',
    manageElection: 'manage-election',
    memberElectionsBase: 'elections',
    nominate: 'nominate',
    vetNomination: 'vet-nomination',
    committee: 'committee',
    electCandidates: 'elect-candidates',
    result: 'result',
    ...methods('elections', {
      nominateFullUrl: 'nominate',
      vetNominationFullUrl: 'vet-nomination',
      committeeFullUrl: 'committee',
      electCandidatesFullUrl: 'elect-candidates',
      resultFullUrl: 'result',
    }),
  },
} as const;

/** The pages that say why another isn't shown. */
export const NoticePages = {
  exception: '/Error/Exception',
  invalidTenant: '/Account/InvalidTenant',
  notAuthorized: '/Core/Error/NotAuthorized',
  notFound: '/Core/Error/HttpError404',
} as const;

/**
 * The two outlet entries are names and not paths, so they must match the names that the outlets
 * carry. `DashboardUrl` repeats the text of `Actions.Core.Dashboard.pageUrl` without being derived
 * from it; whoever changes one has to change the other. The last three entries of `CoreUrls` have
 * no leading slash, unlike the first two.
 */
export const AppURLs = {
  /** The outlets that dialogs open in; the second opens over the first. */
  modalOutlet: 'modal',
  extraModalOutlet: 'extraModal',
  CoreUrls: {
    DashboardUrl: '/Core/Dashboard',
    NotificationsUrl: '/Core/Notifications',
    ServicesUrl: 'Services',
    ManageServicesUrl: 'ManageService',
    ManageChurchUrl: 'ManageChurch',
  },
} as const;
