import { ChangeDetectionStrategy, Component, ElementRef, EventEmitter, inject, Input, OnChanges, Output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatIconButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, debounceTime, finalize, from, Observable, of, Subject, type Subscription, switchMap, tap } from 'rxjs';
import { tellFailure } from '@app/core/data/failures';
import { FoundPlace, MapService, SuggestedPlace } from '@app/core/services/map.service';
import { IconComponent } from '../icon/icon.component';
import { markUnfinished } from '../requests/unfinished-fields';

const TYPING_PAUSE = 400;
/** Two Chinese characters are a whole name, such as 北京. */
const LONG_ENOUGH = /\p{Script=Han}{2}|.{3}/u;

/** Finds a place by its name or address. */
@Component({
  selector: 'pn-map-autocomplete',
  imports: [IconComponent, MatAutocompleteModule, MatIconButton, MatInputModule, TranslatePipe],
  template: `<!-- The message below has its place from the start: what is pressed as the box is left would move away. -->
    <mat-form-field class="w-100" appearance="outline">
      <mat-label>{{ 'map.search' | translate }}</mat-label>
      <input
        #input
        matInput
        autocomplete="off"
        [matAutocomplete]="places"
        [value]="search"
        (input)="type(input.value)"
        (blur)="isLeft = true"
        (keydown.enter)="$event.preventDefault(); $event.stopPropagation()"
      />
      @if (isNowhere) {
        <button
          matIconButton
          matSuffix
          type="button"
          tabindex="-1"
          [attr.aria-label]="'common.clear' | translate"
          (click)="type(''); input.focus()"
        >
          <pn-icon icon="times" />
        </button>
      } @else {
        <pn-icon matSuffix class="me-3" [icon]="isLocating ? 'spinner' : 'search'" [spin]="isLocating" />
      }
      @if (isLeft && isNowhere) {
        <mat-hint class="text-danger">{{
          (isUnknown ? 'common.noDataMessage' : 'validationsMsg.notInList') | translate
        }}</mat-hint>
      }
    </mat-form-field>
    <mat-autocomplete #places="matAutocomplete" [displayWith]="nameOf" (optionSelected)="choose($event.option.value)">
      @for (place of found(); track place.place_id) {
        <mat-option [value]="place" (mousedown)="$event.preventDefault()">{{ place.formatted_address }}</mat-option>
      }
    </mat-autocomplete>`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MapAutocompleteComponent implements OnChanges {
  /** The text in the box. */
  @Input() search = '';
  @Output() readonly searchChange = new EventEmitter<string>();
  @Output() readonly addressChange = new EventEmitter<FoundPlace>();

  private readonly maps = inject(MapService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly typed = new Subject<string>();
  private locating?: Subscription;
  /** What stands there was typed, and no place was chosen for it: saved now, it would be lost. */
  protected isNowhere = false;
  protected isLeft = false;
  /** No place is called like that: there is nothing to choose, and the box has to be emptied. */
  protected isUnknown = false;
  protected readonly found = toSignal(
    this.typed.pipe(
      debounceTime(TYPING_PAUSE),
      switchMap((text) => (LONG_ENOUGH.test(text.trim()) ? this.find(text) : of([]))),
    ),
    { initialValue: [] as SuggestedPlace[] },
  );

  protected get isLocating(): boolean {
    return this.locating?.closed === false;
  }

  ngOnChanges(): void {
    // The pin was moved instead.
    if (this.isNowhere && !this.search) this.expectChoice(false);
  }

  private find(text: string): Observable<SuggestedPlace[]> {
    return this.maps.suggestPlaces(text).pipe(
      tap((places) => (this.isUnknown = !places.length)),
      catchError(() => {
        tellFailure();
        return of([]);
      }),
    );
  }

  protected type(text: string): void {
    this.locating?.unsubscribe();
    this.searchChange.emit(text);
    this.typed.next(text);
    this.isLeft = this.isUnknown = false;
    this.expectChoice(!!text.trim());
  }

  /** Until it is known where the place lies, the map shows the former one, and nothing is saved. */
  protected choose(suggested: SuggestedPlace): void {
    this.locating?.unsubscribe();
    this.searchChange.emit(suggested.formatted_address);
    this.isNowhere = false;
    markUnfinished(this.element, true);
    this.locating = from(suggested.locate())
      .pipe(
        catchError(() => of(null)),
        finalize(() => markUnfinished(this.element, false)),
      )
      .subscribe((place) => (place ? this.addressChange.emit(place) : this.notLocated()));
  }

  private expectChoice(isNowhere: boolean): void {
    this.isNowhere = isNowhere;
    markUnfinished(this.element, isNowhere);
  }

  private notLocated(): void {
    this.searchChange.emit('');
    tellFailure();
  }

  protected nameOf(place: SuggestedPlace | null): string {
    return place?.formatted_address ?? '';
  }
}
