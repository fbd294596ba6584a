import { BulkOperationType, FamilySearchType, Gender, GroupSearchType } from '@app/core/enums/enums';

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
