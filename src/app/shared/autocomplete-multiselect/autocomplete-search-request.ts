import type { Observer } from 'rxjs';

/** Asks the screen for suggestions; it pushes the matching items into `resolve`. */
export interface AutocompleteSearchRequest<Item = any> {
  txt: string;
  resolve: Pick<Observer<Item[]>, 'next'>;
}
