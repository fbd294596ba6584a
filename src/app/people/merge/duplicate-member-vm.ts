/** One of several people who may be the same. */
export interface DuplicateMemberVm {
  Id: number;
  /** The one to keep; exactly one of a group. */
  IsSelected: boolean;
  PhotoPath: string;
  LastUpdatedOn: string;
  ChurchesNames: string;
  Text: string;
  Email: string;
  IsUser: boolean;
  FamilyMembersCount: number;
}

export interface DuplicatesVm {
  /** What the people have in common, such as their name. */
  Key: string;
  Value: DuplicateMemberVm[];
}
