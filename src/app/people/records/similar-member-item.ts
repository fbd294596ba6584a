/** A person who may be the same as the one being typed in. */
export interface SimilarMemberItem {
  Id: number;
  Name: string;
  /** The address of the photo. */
  Photo: string;
  Mobile: string | null;
  CanAccessMemberDashboard: boolean;
  /** The person belongs to the parent church service and can be copied into this one. */
  ShowPullFromParentServiceButton: boolean;
  IsArchived: boolean;
}
