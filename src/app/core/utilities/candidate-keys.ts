import { hearFirst } from '../layers/first-heard';
import { noteDropped } from '../layers/note-dropped';

/** What browsers give as the code of a key that their input method takes; Safari says it in no other way. */
const TAKEN = 229;

/**
 * The key that accepts or drops a candidate, in Chinese for example, isn't meant for fields, forms or dialogs. Nor is the Backspace
 * that takes back a candidate's last letter: in Safari the editor would delete the letter before it, too.
 */
const ENDING = ['Enter', 'Escape', 'Backspace'];

/**
 * Drops those keys. An Enter that is held is one Enter: the first takes a name from a list, and the next would save. Only lines of
 * a text go on.
 */
hearFirst(window, ['keydown'], (event: KeyboardEvent) => {
  const isHeld = event.repeat && event.key === 'Enter' && !(event.target as Element).matches(':read-write:not(input)');
  if (isHeld) event.preventDefault();
  if (!isHeld && !(event.keyCode === TAKEN && ENDING.includes(event.key))) return;
  event.stopImmediatePropagation();
  noteDropped(event, isHeld ? 'Enter is held down' : 'the key belongs to the input method');
});
