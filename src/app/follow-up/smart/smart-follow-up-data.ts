import type { FollowUpType } from '../records/follow-up-records';

/** The last call or text, as the device keeps it. */
export interface SmartFollowUpData {
  memberId: number;
  fullName: string;
  photoPath: string | null;
  date: string;
  followUpType: FollowUpType;
  /** Who made it and in which church service: the next user of the device is not told of it. */
  madeBy: string;
}

/** Any other way out of the offer is a no. */
export type OfferAnswer = 'yes' | 'never';
