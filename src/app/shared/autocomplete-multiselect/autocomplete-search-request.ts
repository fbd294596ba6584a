import type { Observable, Observer } from 'rxjs';

/** Asks the screen for suggestions: it pushes the matching items into `resolve`, or hands over the request for them. */
export interface AutocompleteSearchRequest<Item = any> {
  txt: string;
  resolve: Pick<Observer<Item[]>, 'next'>;
  /** The request ends with the next question, and the list says when it failed. */
  answerWith(request: Observable<unknown>): void;
}
