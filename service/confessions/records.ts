import type { ConfessionNotificationSettingsDto } from '@app/confessions/records/confession-records';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

export interface Confession extends Stored {
  ChurchServiceId: number;
  MemberId: number;
  ConfessionDate: string;
  /** Leaves the service only through `shownNotes`. */
  Notes: string;
  ExerciseIds: number[];
  NextConfessionDate: string | null;
  /** The next confession date that the person has been reminded of. */
  RemindedOf: string | null;
}

export const confessions = kind<Confession>('confession');
personFields(confessions, { MemberId: 'remove' });

export interface SpiritualExercise extends Stored {
  ChurchServiceId: number;
  Exercise: string;
}

export const spiritualExercises = kind<SpiritualExercise>('spiritualExercise');

export interface WaitingEntry extends Stored {
  ChurchServiceId: number;
  /** Null for somebody who has no record; `TypedName` names them. */
  MemberId: number | null;
  TypedName: string;
  /** Orders the entries of one day. */
  Rank: number;
  /** Local moments; an entry has at least one of the two. */
  AppointmentOn: string | null;
  ArrivedOn: string | null;
}

export const waitingEntries = kind<WaitingEntry>('confessionWaitingEntry');
personFields(waitingEntries, { MemberId: 'remove' });

export interface ReminderSettings extends Stored, ConfessionNotificationSettingsDto {
  ChurchServiceId: number;
}

export const reminderSettings = kind<ReminderSettings>('confessionReminderSettings');
