import type { DateValue } from './member-model';

export interface ChangeHomeChurchRequest {
  NewChurchId: number | null;
  MemberId: number;
  Reason: string;
  IncludeFamilyMembers: boolean;
}

export interface HomeChurchChangeItem {
  Date: DateValue;
  ChangedById: number;
  ChangedByName: string;
  FromChurch: string;
  ToChurch: string;
  Reason: string;
}
