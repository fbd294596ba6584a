export const Storages = {
  /** Holds the current church service's id, which keys kept per church service end with. */
  extraKey: 'storageExtraKey',
  quickAttendanceFilter: 'qAttendanceFilter',
  PnClientIdKey: 'pn_clientId',
  verezezoLang: 'language',
  userMemberAccessStatus: 'userMemberAccessStatus',
  userManagerAccessStatus: 'userManagerAccessStatus',
  isMembersAdvancedSearchOpened: 'isMembersAdvancedSearchOpened',
  brandedColorKey: 'branded_color',
  fcmTokenSentToServer: 'fcm_token_sent_to_server',
  fcmSavedTopics: 'fcm_saved_topics',
  fcmStatus: 'fcmStatus',
  contributionPaymentMethod: 'contributionPaymentMethod',
  contributionHelpLabel: 'contributionHelpLabel',
  addFamilyMemberKey: 'addFamilyMember',
  dismissFamilyMemberSec: 'dismissFamilyMemberSec',
  dismissTourGuide: 'dismissTourGuide',
  downloadAppReminder: 'downloadAppReminder',
  eventsFilter: 'eventsFilter',
  payPalTrip: 'payPalTrip',
  begunBooking: 'begunBooking',
  appRatingReviewKey: 'appRatingReview',
  enforceDownloadAppReminder: 'enforceDownloadAppReminder',
} as const;

export const SmartFollowUpStorages = {
  smartFollowUpObj: 'smartFollowUpObj',
  dismissSmartFollowUpTypes: 'dismissSmartFollowUpTypes',
} as const;

export const CalendarStorages = {
  calendarView: 'calendarView',
  calendarFilter: 'calendarFilter',
  showSchedulerViewDetails: 'showSchedulerViewDetails',
} as const;
