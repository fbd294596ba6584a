export enum FrequencyType {
  None = 0,
  Daily = 1,
  Weekly = 2,
  Monthly = 3,
  Yearly = 4,
  Every2Weeks = 5,
}

export enum EventPrivacy {
  Users = 1,
  Public = 2,
  Members = 3,
}

export enum AttendeeType {
  All = 1,
  Groups = 2,
  NoAttendee = 3,
  Individuals = 4,
  FormSubmissions = 5,
}

export enum SeatsType {
  Individual = 1,
  Family = 2,
}

export enum SystemCalendar {
  Birthday = 1,
  FollowUp = 2,
  MeetingDates = 3,
}

export enum ScheduleFilter {
  Day = 1,
  Month = 2,
  Year = 3,
  DateRange = 4,
}

export enum AttendanceTypeFilter {
  Attended = 1,
  Absent = 2,
}

export enum BookingMemberStatus {
  Active = 0,
  Prevented = 1,
  Allowed = 2,
  NotInMinistry = 3,
  NotInGroup = 4,
}

export enum PaymentMethodType {
  Cash = 0,
  Stripe = 1,
  Paypal = 2,
  Card = 3,
  Check = 4,
}

export enum PaymentStatusFilter {
  All = 1,
  Paid = 2,
  PartialPayment = 3,
  UnPaid = 4,
}

export enum PaymentMethodFilter {
  All = 0,
  Credit = 1,
  Cash = 2,
  Card = 3,
  Check = 4,
}

export enum VolunteerStatus {
  Pending = 0,
  Accepted = 1,
  Refused = 2,
}
