import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

/** Somebody is to look after a person on a day. */
export interface FollowUp extends Stored {
  ChurchServiceId: number;
  MemberId: number;
  /** Local moments, "YYYY-MM-DDTHH:mm"; midnight at both ends means no time. */
  Date: string;
  StartTime: string;
  EndTime: string;
  FollowTypeId: number;
  /** The responsible person's id. */
  FollowerId: number | null;
  ActionId: number | null;
  IsDone: boolean;
  Notes: string;
  CreatedById: number;
  CreatedOn: string;
  LastModifiedById?: number;
  LastModifiedOn?: string;
}

export const followUps = kind<FollowUp>('followUp');
personFields(followUps, { MemberId: 'remove', FollowerId: 'clear', CreatedById: 'keep', LastModifiedById: 'keep' });

/** A label that a follow-up can carry. */
export interface FollowUpAction extends Stored {
  ChurchServiceId: number;
  Name: string;
}

export const followUpActions = kind<FollowUpAction>('followUpAction');
