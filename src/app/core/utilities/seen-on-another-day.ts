import { filter, fromEvent, merge, type Observable } from 'rxjs';

const today = () => new Date().toDateString();

/**
 * Emits when somebody looks at the page again on another day than before: tablets and phones keep it open for weeks. Their network
 * may come a little after the screen.
 */
export function seenOnAnotherDay(): Observable<Event> {
  let day = today();
  return merge(fromEvent(document, 'visibilitychange'), fromEvent(window, 'online')).pipe(
    filter(() => !document.hidden && navigator.onLine && day !== (day = today())),
  );
}
