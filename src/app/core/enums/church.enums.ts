export enum ServiceType {
  Diocese = 1,
  Church = 2,
  Ministry = 3,
}

export enum DateFormatMode {
  OutsideUsaFormat = 0,
  UsaFormat = 1,
  YearMonthDayDashedFormat = 2,
  DayMonthYearDashedFormat = 3,
}

export enum ReasonOfCancellation {
  Others = 0,
  MissingFeatures = 1,
  ChurchClosing = 2,
  SignedUpAccidentally = 3,
  SignedUpForTesting = 4,
  HadDifficulties = 5,
}

export enum ElectionStatus {
  Published = 1,
  Paused = 2,
  Finished = 3,
}

export enum CandidateStatus {
  All = 0,
  Pending = 1,
  Accept = 2,
  Reject = 3,
}

export enum EntityChangeType {
  AddOrUpdate = 1,
  Delete = 2,
  ChangeStatus = 3,
}

export enum SortDirection {
  Ascending = 0,
  Descending = 1,
}

export enum ConnectionMode {
  Undefined = 0,
  ServerMode = 1,
  MockMode = 2,
}

export enum ChurchServiceFeatureStatus {
  On = 1,
  Off = 2,
  Disable = 3,
}

export enum ConfessionWaitingType {
  Comming = 1,
  Reservation = 2,
}

export enum Month {
  January = 1,
  February = 2,
  March = 3,
  April = 4,
  May = 5,
  June = 6,
  July = 7,
  August = 8,
  September = 9,
  October = 10,
  November = 11,
  December = 12,
}
