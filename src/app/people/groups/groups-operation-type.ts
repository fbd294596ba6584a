/** What happens between the chosen people and the chosen groups. */
export enum GroupsOperationType {
  AddToGroups = 1,
  RemoveFromGroups = 2,
}
