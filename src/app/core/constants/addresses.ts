export const Headers = {
  /** Read by the request headers' step, which turns it into the first path segment; it never leaves the program. */
  churchserviceId: 'x-pn-churchserviceId',
  userMemberAccess: 'x-pn-user-member-access',
  userManagerAccess: 'x-pn-user-manager-role',
} as const;

/** Keys of links that also stand in e-mails, embedded pages and deep links. */
export const QueryStrings = {
  returnUrl: 'returnUrl',
  singleTimeToken: 'stt',
  churchId: 'pnId',
  stripeIntegrationCode: 'code',
  stripeIntegrationState: 'state',
  notificationId: 'nid',
  isView: 'isView',
  selectedFilter: 'selectedFilter',
  scrollToBottom: 'stb',
  blogId: 'blogId',
  paymentId: 'paymentId',

  isEmbed: 'isEmbed',
  isFormEmbed: 'embed',
  defaultView: 'defaultView',
  padding: 'p',
  backGround: 'bg',
  logo: 'logo',
  title: 'title',
  color: 'color',
  calendars: 'cals',

  groupId: 'gid',
  areaId: 'aId',
  baptism: 'Baptism',
  memberId: 'mid',
  memberName: 'mName',
  entityId: 'entityId',
  revisionId: 'revId',
  includeMemberRole: 'includeMember',
  isQuickAdd: 'isQuickAdd',
  addingPlace: 'addingPlace',
  /** A value of `addingPlace`. */
  quickAttendance: 'quickAttendance',
  addOnTheFly: 'addOnTheFly',
  isCheckInHasForm: 'hasForm',
  showPrivacy: 'showPrivacy',

  scheduleId: 'sid',
  scheduleDay: 'day',
  attendanceComingDate: 'attComDate',
  multiplePeopleCheckIn: 'mPeople',
  isNonParticipantsAttendance: 'nonParticipants',
  isParticipantsAttendance: 'participants',
  isBookingForm: 'isBookingForm',
  submissionId: 'submissionId',
  perSchedules: 'perSchedules',
  isAllowPayment: 'isAllowPayment',

  bookingId: 'bookingId',
  openPayment: 'op',
  paymentAmount: 'pAmt',
  payerID: 'PayerID',
  waitingPayment: 'waitingPayment',
  cancel: 'cancel',

  batchId: 'batchId',
  fundId: 'fundId',
  methodId: 'methodId',

  confessionId: 'confessionId',
  waitingType: 'wType',
} as const;

/** Values of the people list's date-range keys. */
export const DurationFilters = {
  ThisDay: 'ThisDay',
  ThisMonth: 'ThisMonth',
  ThisYear: 'ThisYear',
  LastWeek: 'LastWeek',
} as const;

/** Subdomains that no church may choose, compared without regard to letter case. */
export const ReservedWord = {
  subDomains: [
    'stage',
    'dev',
    'api',
    'affiliate',
    'support',
    'help',
    'hub',
    'churchapp',
    'church',
    'app',
    'member',
    'members',
    'verezezo',
    'meetings',
    'meeting',
  ],
} as const;
