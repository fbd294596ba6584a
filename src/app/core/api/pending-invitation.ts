/** Somebody has asked the user into another church service and waits for the answer. */
export interface PendingInvitation {
  InviterName: string;
  InvitedChurchServiceName: string;
  InvitedChurchServiceId: number | string;
}
