/** Whom a list of people shows. */
export enum MemberListType {
  NormalMember = 0,
  ArchivedMember = 1,
  /** The participants of an event. */
  ParticipantMember = 2,
  Contributor = 3,
}
