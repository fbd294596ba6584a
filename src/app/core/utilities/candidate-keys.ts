import { hearFirst } from '../layers/first-heard';

/** What browsers give as the code of a key that their input method takes; Safari says it in no other way. */
const TAKEN = 229;

/** The key that accepts or drops a candidate, in Chinese for example, isn't meant for fields, forms or dialogs. */
hearFirst('candidates', ['keydown'], (event: KeyboardEvent) => {
  if (event.keyCode === TAKEN && ['Enter', 'Escape'].includes(event.key)) event.stopImmediatePropagation();
});
