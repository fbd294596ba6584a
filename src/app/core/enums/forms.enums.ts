export enum ControlType {
  TextField = 1,
  TextArea = 2,
  Numbers = 3,
  DateField = 4,
  Select = 5,
  CheckboxGroup = 6,
  RadioGroup = 7,
  ComboBox = 8,
  FileUploader = 9,
  Name = 10,
  Email = 11,
  Phone = 12,
  header = 13,
  description = 14,
  section = 15,
  Address = 16,
  Toggle = 17,
  Signature = 18,
}

export enum FormStatus {
  Enabled = 1,
  Disabled = 2,
  OnlyForLoggedInUsers = 3,
  UserExceedMaxSubmission = 4,
  NotEligibleToAccessForm = 5,
  NotAvailableForPendingMember = 6,
}

export enum FieldType {
  Member = 1,
  Form = 2,
  Contribution = 3,
}

export enum GroupPrivacy {
  Users = 1,
  Members = 2,
}

export enum RecipientStatus {
  All = 0,
  Sent = 1,
  Failed = 2,
  Pending = 3,
}

export enum EmailType {
  Normal = 1,
  Credential = 2,
}
