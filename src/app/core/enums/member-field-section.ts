/** A member's name is the section's translation key; any other number is a section of the church's own. */
export enum MemberFieldSection {
  name = 0,
  work = 1,
  education = 2,
  communication = 3,
  address = 4,
  family = 5,
  others = 6,
  baptism = 7,
}

export class ManageMemberFieldsModel {}
