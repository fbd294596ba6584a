import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  EventEmitter,
  forwardRef,
  inject,
  Input,
  Output,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatChipsModule } from '@angular/material/chips';
import { FloatLabelType } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, debounceTime, map, Observable, of, Subject, switchMap } from 'rxjs';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';
import { IconComponent } from '../icon/icon.component';
import { NoDataResultComponent } from '../no-data/no-data-result.component';
import { AutocompleteSearchRequest } from './autocomplete-search-request';

/** How long a person must pause before the search starts. */
const PAUSE = 300;

/** Its own click chooses it. */
const SUGGESTION_UNDER_MOUSE = '.mat-mdc-autocomplete-panel:hover';
const plain = (name: string) => name.trim().replace(/\s+/g, ' ').toLowerCase();

/** Picks several items, usually people, from a search that the screen does. The value is the list of chosen items. */
@Component({
  selector: 'pn-autocomplete-multiselect',
  exportAs: 'pnAutocompleteMultiselect',
  imports: [
    IconComponent,
    MatAutocompleteModule,
    MatChipsModule,
    MatInputModule,
    MatMenuModule,
    NgTemplateOutlet,
    NoDataResultComponent,
    TranslatePipe,
  ],
  templateUrl: './autocomplete-multiselect.component.html',
  styleUrl: './autocomplete-multiselect.component.scss',
  host: { '[class.is-required]': 'required' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => AutocompleteMultiselectComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AutocompleteMultiselectComponent<Item extends object = any> extends BaseValueAccessor<Item[]> {
  @Input() label = 'eventParticipants.selectParticipant';
  /** The items' identity property. */
  @Input() id = 'Key';
  /** The property that names an item. */
  @Input() display = 'Value';
  /** How a suggestion is shown; receives the item. */
  @Input() displayTemplate?: TemplateRef<unknown>;
  @Input() listClass = '';
  @Input() floatLabel: FloatLabelType | 'never' = 'auto';
  @Input({ transform: booleanAttribute }) required = false;

  @Output() readonly get = new EventEmitter<AutocompleteSearchRequest<Item>>();

  /** The suggestions. */
  list: Item[] = [];
  protected isNobodyFound = false;
  protected hasFailed = false;
  /** More chosen items than this go into a menu. */
  readonly displayedItems = 8;
  isDisabled = false;
  /** A chosen suggestion leaves the search box empty for the next one. */
  readonly noText = () => '';

  @ViewChild('searchBox') private readonly searchBox?: ElementRef<HTMLInputElement>;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly typed = new Subject<string>();

  constructor() {
    super(inject(ChangeDetectorRef));
    this.innerValue = [];
    this.typed
      .pipe(
        debounceTime(PAUSE),
        switchMap((txt) => this.search(txt).pipe(catchError(() => of(null)))),
        takeUntilDestroyed(),
      )
      .subscribe((answer) => {
        const items = Array.isArray(answer) ? (answer as Item[]) : [];
        this.list = items;
        this.hasFailed = !answer;
        this.isNobodyFound = !items.length && !!this.searchBox?.nativeElement.value.trim();
        this.takeTypedName();
        this.changeDetector!.markForCheck();
      });
  }

  get selectedList(): Item[] {
    return this.innerValue;
  }

  override writeValue(items: Item[] | null): void {
    super.writeValue(items ?? []);
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.changeDetector!.markForCheck();
  }

  type(text: string): void {
    // Enter must not take somebody of the former answer who no longer fits.
    this.list = this.list.filter((item) => plain(this.textOf(item, this.display)).includes(plain(text)));
    this.typed.next(text);
  }

  /** A whole name that was typed and left is chosen, also when the answer comes later, unless several people have it. */
  protected takeTypedName(): void {
    const box = this.searchBox?.nativeElement;
    const name = box ? plain(box.value) : '';
    if (!name.includes(' ') || box === document.activeElement || document.querySelector(SUGGESTION_UNDER_MOUSE)) return;
    // What follows is the name in the person's own script.
    const named = this.list.filter((item) => `${plain(this.textOf(item, this.display))} `.startsWith(`${name} `));
    if (named.length !== 1) return;
    this.choose(named[0]);
    this.reset();
  }

  choose(item: Item): void {
    if (this.positionOf(item) >= 0) return;
    this.selectedList.push(item);
    this.report();
  }

  remove(item: Item): void {
    if (this.isDisabled) return;
    this.selectedList.splice(this.positionOf(item), 1);
    this.report();
  }

  /** The keyboard goes on to the next chip, or back to the search box after the last one. */
  protected removeChip(item: Item): void {
    const at = this.selectedList.indexOf(item);
    const isByKeyboard = !!document.activeElement?.matches(':focus-visible');
    this.remove(item);
    if (!isByKeyboard) return;
    setTimeout(() => {
      const buttons = [...this.host.querySelectorAll<HTMLElement>('[matChipRemove]')];
      (buttons[at] ?? buttons.at(-1) ?? this.searchBox?.nativeElement)?.focus();
    });
  }

  reset(): void {
    this.list = [];
    this.isNobodyFound = false;
    if (this.searchBox) this.searchBox.nativeElement.value = '';
  }

  textOf(item: Item, property: string): string {
    return String((item as Record<string, unknown>)[property] ?? '');
  }

  /** Every question has an answer channel of its own, so that a late answer to an older one isn't heard. */
  private search(txt: string): Observable<unknown> {
    return new Observable((resolve) =>
      this.get.emit({
        txt,
        resolve,
        answerWith: (request) => resolve.add(request.pipe(map((found) => found ?? [])).subscribe(resolve)),
      }),
    );
  }

  /** The number 5 and the text "5" name the same item. */
  private positionOf(item: Item): number {
    const id = this.textOf(item, this.id);
    return this.selectedList.findIndex((chosen) => this.textOf(chosen, this.id) === id);
  }

  private report(): void {
    this.value = this.selectedList;
    this.host.dispatchEvent(new Event('change', { bubbles: true }));
  }
}
