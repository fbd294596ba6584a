import { catchError, EMPTY, type MonoTypeOperatorFunction } from 'rxjs';

/** For look-ups: one that failed leaves the screen as it is, and the data layer has said what there is to say. */
export const orNothing = <Answer>(): MonoTypeOperatorFunction<Answer> => catchError(() => EMPTY);
