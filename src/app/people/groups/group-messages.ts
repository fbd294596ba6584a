import { BulkOperationType, FamilySearchType, Gender, GroupSearchType } from '@app/core/enums/enums';

/** The ways to write to all people of a group, in the order of the row's menu. */
export const groupMessages = [
  { channel: 'sms', textKey: 'member.sendSms', operation: BulkOperationType.CommunicateBySms, size: 'md' },
  { channel: 'email', textKey: 'member.sendEmail', operation: BulkOperationType.CommunicateByEmail, size: 'lg' },
  {
    channel: 'notification',
    textKey: 'notifications.notificationMsgtitle',
    operation: BulkOperationType.CommunicateByNotification,
    size: 'md',
  },
] as const;

export type GroupMessage = (typeof groupMessages)[number];

/** Finds the people of the group and its leaders, who may not be in it. */
export const groupPeopleFilter = (groupId: number, OperationType: BulkOperationType) => ({
  Groups: [groupId],
  GroupSearchType: GroupSearchType.In,
  OperationType,
  IsAdvancedSearch: true,
  Gender: [Gender.All],
  SelectAll: true,
  CommunicateWith: FamilySearchType.All,
  GroupIdToIncludeLeaders: groupId,
});
