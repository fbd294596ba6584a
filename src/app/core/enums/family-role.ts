export enum FamilyRole {
  NotInFamily = 0,
  GrandParent = 1,
  Primary = 2,
  Spouse = 3,
  Child = 4,
  Other = 5,
  Sibling = 6,
}
