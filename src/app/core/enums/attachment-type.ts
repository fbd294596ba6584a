export enum AttachmentType {
  Member = 1,
  Email = 2,
  Notification = 3,
  FormHeaderPhoto = 4,
  EventPhoto = 5,
  SmsVoice = 6,
  ChurchServicesPhoto = 7,
  MemberPhoto = 8,
  Signature = 9,
  GroupImage = 12,
}
