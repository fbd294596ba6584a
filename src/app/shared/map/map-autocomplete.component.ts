import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, debounceTime, Observable, of, Subject, switchMap } from 'rxjs';
import { tellFailure } from '@app/core/data/failures';
import { FoundPlace, MapService, SuggestedPlace } from '@app/core/services/map.service';
import { IconComponent } from '../icon/icon.component';

const TYPING_PAUSE = 400;
const SHORTEST_SEARCH = 3;

/** Finds a place by its name or address. */
@Component({
  selector: 'pn-map-autocomplete',
  imports: [IconComponent, MatAutocompleteModule, MatInputModule, TranslatePipe],
  template: `<mat-form-field class="w-100" appearance="outline" subscriptSizing="dynamic">
      <mat-label>{{ 'map.search' | translate }}</mat-label>
      <input
        #input
        matInput
        autocomplete="off"
        [matAutocomplete]="places"
        [value]="search"
        (input)="type(input.value)"
        (keydown.enter)="$event.preventDefault(); $event.stopPropagation()"
      />
      <pn-icon matSuffix class="me-3" icon="search" />
    </mat-form-field>
    <mat-autocomplete #places="matAutocomplete" [displayWith]="nameOf" (optionSelected)="choose($event.option.value)">
      @for (place of found(); track place.place_id) {
        <mat-option [value]="place">{{ place.formatted_address }}</mat-option>
      }
    </mat-autocomplete>`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MapAutocompleteComponent {
  /** The text in the box. */
  @Input() search = '';
  @Output() readonly searchChange = new EventEmitter<string>();
  @Output() readonly addressChange = new EventEmitter<FoundPlace>();

  private readonly maps = inject(MapService);
  private readonly typed = new Subject<string>();
  protected readonly found = toSignal(
    this.typed.pipe(
      debounceTime(TYPING_PAUSE),
      switchMap((text) => (text.trim().length < SHORTEST_SEARCH ? of([]) : this.find(text))),
    ),
    { initialValue: [] as SuggestedPlace[] },
  );

  private find(text: string): Observable<SuggestedPlace[]> {
    return this.maps.suggestPlaces(text).pipe(
      catchError(() => {
        tellFailure();
        return of([]);
      }),
    );
  }

  protected type(text: string): void {
    this.searchChange.emit(text);
    this.typed.next(text);
  }

  protected async choose(suggested: SuggestedPlace): Promise<void> {
    this.searchChange.emit(suggested.formatted_address);
    const place = await suggested.locate().catch(() => null);
    if (place) this.addressChange.emit(place);
    else tellFailure();
  }

  protected nameOf(place: SuggestedPlace | null): string {
    return place?.formatted_address ?? '';
  }
}
