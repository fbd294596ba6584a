/** What the server does with the rows that a list's filter and selection describe. */
export enum BulkOperationType {
  List = 1,
  Export = 2,
  CommunicateBySms = 3,
  AddOrRemoveToGroups = 4,
  Delete = 5,
  FollowUp = 6,
  QRCode = 7,
  Copy = 8,
  Move = 9,
  BulkUpdate = 10,
  CommunicateByEmail = 11,
  DirectoryList = 12,
  Archive = 13,
  Restore = 14,
  QrCardList = 15,
  Letter = 16,
  /** Makes people of form submissions. */
  AddBulk = 17,
  InviteUsersByEmail = 18,
  CommunicateByNotification = 19,
  MailingLabels = 20,
  /** Takes people out of the church service; `Delete` deletes them. */
  Remove = 21,
  InviteUsersBySms = 22,
  /** For the phone's contacts. */
  Contacts = 23,
  ConnectedMembersCount = 24,
  DeleteSubmissions = 25,
  MapPeople = 26,
  ConvertToContact = 27,
  ConvertToMember = 28,
}

export enum RoleType {
  SystemRole = 1,
  MemberAccessRole = 2,
  GroupLeader = 3,
  CustomRole = 4,
  Manager = 5,
}

export enum FamilyNameFormat {
  PrimaryFirstSpouseFirstLast = 1,
  LastPrimaryFirstSpouseFirst = 2,
}

export enum BirthdateFormat {
  FullDate = 1,
  Age = 2,
  MonthAndDay = 3,
}

export enum CalendarView {
  Day = 'day',
  Week = 'week',
  Month = 'month',
  Agenda = 'agenda',
  AgendaYearView = 'agendaYearView',
}
