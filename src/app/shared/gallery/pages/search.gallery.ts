import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { AutocompleteMultiselectComponent } from '../../autocomplete-multiselect/autocomplete-multiselect.component';
import { AutocompleteSearchRequest } from '../../autocomplete-multiselect/autocomplete-search-request';
import { SearchComponent } from '../../search/search.component';

const people = [
  'Mariam Girgis',
  'Daniel Okafor',
  'مينا عادل',
  'Sofia Lindqvist',
  'Lucas Pereira',
  'Hannah Weiss',
  'Elias Haddad',
  'Ana Costa',
  'Ben Adler',
  'Noor Saleh',
].map((Value, Key) => ({ Key, Value }));

@Component({
  imports: [AutocompleteMultiselectComponent, FormsModule, SearchComponent],
  template: `
    <section class="mb-5">
      <h2>Search above a list</h2>
      <pn-search placeholder="Search people" (filterText)="filtered = $event" />
      <p>Filtered by “{{ filtered }}”</p>
    </section>
    <section class="mb-5">
      <h2>Several people from a search</h2>
      <pn-autocomplete-multiselect required [(ngModel)]="chosen" (get)="suggest($event)" />
    </section>
    <section>
      <h2>The same, disabled</h2>
      <pn-autocomplete-multiselect disabled [ngModel]="everyone" />
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SearchGallery {
  filtered = '';
  chosen = people.slice(0, 2);
  readonly everyone = people;

  suggest({ txt, resolve }: AutocompleteSearchRequest): void {
    resolve.next(people.filter(({ Value }) => Value.toLowerCase().includes(txt.toLowerCase())));
  }
}
