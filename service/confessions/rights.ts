import { Constants } from '@app/core/constants/constants';
import { Call } from '../framework/call';
import { may } from '../framework/method';
import { Confession } from './records';

const { Constructs, Permissions } = Constants.Security;

export const mayRead = may(Constructs.Confessions, Permissions.Read);
export const mayWriteNotes = may(Constructs.ConfessionsNotes, Permissions.Add);
/** Whoever writes notes reads them, too. */
export const mayReadNotes = (call: Call) => mayWriteNotes(call) || may(Constructs.ConfessionsNotes, Permissions.Read)(call);
export const mayUseExercises = may(Constructs.SpritualExercises, Permissions.Read);

export function shownNotes(call: Call, confession: Readonly<Confession> | undefined): string | null {
  return (mayReadNotes(call) && confession?.Notes) || null;
}

export function shownExerciseIds(call: Call, confession: Readonly<Confession> | undefined): number[] {
  return (mayUseExercises(call) && confession?.ExerciseIds) || [];
}
