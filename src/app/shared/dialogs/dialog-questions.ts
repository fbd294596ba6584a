import type { LeaveQuestion } from '@app/core/layers/layers';

/** The panel class of a dialog whose address has brought an entry into the history. */
export const HAS_ADDRESS = 'has-address';

/** What the frame of a dialog asks before it is left; null while nothing would be lost. */
export const dialogQuestions = new WeakMap<Element, () => LeaveQuestion | null>();
