import { AttendeeType, EventPrivacy, FrequencyType } from '@app/core/enums/enums';
import { kind, Stored } from '../framework/store';

export interface ChurchEvent extends Stored {
  ChurchServiceId: number;
  Name: string;
  CalendarColor: string;
  /** The first occurrence's local times, "YYYY-MM-DDTHH:mm:ss". */
  StartsOn: string;
  EndsOn: string;
  RecurrenceType: FrequencyType;
  Privacy: EventPrivacy;
  AttendeeType: AttendeeType;
}

export const churchEvents = kind<ChurchEvent>('churchEvent');
