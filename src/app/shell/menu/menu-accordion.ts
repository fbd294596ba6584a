/** The menu's groups; one is open at a time. */
export enum MenuAccordion {
  Contributions = 1,
  Users = 2,
  Settings = 3,
  MemberAccess = 4,
  Confessions = 5,
}
