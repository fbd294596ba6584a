export enum Gender {
  All = 0,
  Male = 1,
  Female = 2,
  Unknown = 3,
}

export enum SocialStatus {
  All = 0,
  Unknown = 1,
  Single = 2,
  Married = 3,
  Widowed = 4,
  Engaged = 5,
  Divorce = 6,
  Separated = 7,
}

export enum MobileNumberValidation {
  All = 0,
  NotFound = 1,
  Invalid = 2,
  Valid = 3,
}

export enum MemberPhotoSearchType {
  All = 0,
  HasPhoto = 1,
  NoPhoto = 2,
}

export enum MemberDirectoryStatus {
  All = 0,
  HideFromMemberDirectory = 1,
  ShowInMemberDirectory = 2,
}

export enum AdvancedSearchUserStatus {
  All = 0,
  Invited = 1,
  Pending = 2,
  InvitationFailed = 3,
  LoggedIn = 4,
}

export enum InvitationType {
  All = 0,
  Sms = 1,
  Email = 2,
}

export enum MainChurchOption {
  All = 1,
  MyChurch = 2,
  OtherChurches = 3,
}

export enum GroupSearchType {
  In = 1,
  Out = 2,
}

export enum FamilySearchType {
  All = 0,
  Parents = 1,
  Children = 2,
}

export enum MergeDuplicatesFilter {
  All = 0,
  Name = 1,
  Email = 2,
  Mobile = 3,
  SSN = 4,
}

export enum MemberEntryType {
  Text = 1,
  Number = 2,
  Date = 3,
  List = 4,
  File = 5,
  Boolean = 6,
}

export enum SectionType {
  Custom = 0,
  Address = 1,
  Deacon = 2,
  ChurchInfo = 3,
  Job = 4,
}

export enum MemberNameDisplayMode {
  FirstLast = 0,
  LastFirst = 1,
  LastFirstMiddle = 2,
}

export enum MemberDirectoryVisibilityType {
  Account = 0,
  Groups = 1,
}

export enum ArchiveOption {
  Archive = 1,
  Restore = 2,
}

export enum MemberReportType {
  Birthday = 1,
  Marriage = 2,
  Archived = 3,
}

export enum DateOrMonthFilter {
  ByDate = 1,
  ByMonth = 2,
}

export enum ExportType {
  Excel = 1,
  Directory = 2,
  MailingLabel = 3,
  NameTags = 4,
  QrCode = 5,
  QrCard = 6,
  Letter = 7,
}

export enum WelcomeNameType {
  FirstName = 1,
  NativeName = 2,
}

export enum MemberTextStatus {
  All = 0,
  Sms = 1,
  DoNotText = 2,
}

export enum MemberEmailType {
  All = 0,
  Email = 1,
  DoNotEmail = 2,
}
