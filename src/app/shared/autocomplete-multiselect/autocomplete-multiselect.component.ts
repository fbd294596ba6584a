import {
  booleanAttribute,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  EventEmitter,
  forwardRef,
  inject,
  Injector,
  Input,
  Output,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatChipsModule } from '@angular/material/chips';
import { FloatLabelType } from '@angular/material/form-field';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';
import { nextRender } from '@app/core/utilities/next-render';
import { ComboBoxComponent } from '../controls/combo-box.component';
import type { Item, ItemsRequest } from '../controls/items-control';
import { IconComponent } from '../icon/icon.component';
import { AutocompleteSearchRequest } from './autocomplete-search-request';

/** Picks several items, usually people, from a search that the screen does. The value is the list of chosen items. */
@Component({
  selector: 'pn-autocomplete-multiselect',
  exportAs: 'pnAutocompleteMultiselect',
  imports: [ComboBoxComponent, IconComponent, MatChipsModule, MatMenuModule, TranslatePipe],
  templateUrl: './autocomplete-multiselect.component.html',
  styleUrl: './autocomplete-multiselect.component.scss',
  host: { '[class.is-required]': 'required' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => AutocompleteMultiselectComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AutocompleteMultiselectComponent extends BaseValueAccessor<Item[]> {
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

  @Output() readonly get = new EventEmitter<AutocompleteSearchRequest>();

  /** More chosen items than this go into a menu. */
  readonly displayedItems = 8;
  isDisabled = false;

  @ViewChild(ComboBoxComponent) private readonly box?: ComboBoxComponent;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  constructor() {
    super(inject(ChangeDetectorRef));
    this.innerValue = [];
  }

  override writeValue(items: Item[] | null): void {
    super.writeValue(items ?? []);
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled = isDisabled;
    this.changeDetector!.markForCheck();
  }

  protected search({ text: txt = '', callBack, answerWith }: ItemsRequest): void {
    this.get.emit({ txt, resolve: { next: callBack }, answerWith });
  }

  /** Whoever was found becomes a chip, and the box is empty for the next one. */
  protected take(): void {
    const { items, value } = this.box!;
    if (value === null) return;
    this.reset();
    this.choose(items!.find((item) => item[this.id] === value)!);
  }

  choose(item: Item): void {
    if (this.positionOf(item) >= 0) return;
    this.value.push(item);
    this.report();
  }

  /** The keyboard goes on to the next chip, or back to the search box after the last one. */
  remove(item: Item): void {
    if (this.isDisabled) return;
    const at = this.positionOf(item);
    const isByKeyboard = !!document.activeElement?.matches('mat-chip :focus-visible');
    this.value.splice(at, 1);
    this.report();
    if (!isByKeyboard) return;
    void nextRender(this.injector).then(() => {
      const buttons = [...this.host.querySelectorAll<HTMLElement>('[matChipRemove]')];
      (buttons[at] ?? buttons.at(-1) ?? this.host.querySelector('input'))?.focus();
    });
  }

  reset(): void {
    this.box?.reset();
  }

  /** The number 5 and the text "5" name the same item. */
  private positionOf(item: Item): number {
    return this.value.findIndex((chosen) => String(chosen[this.id]) === String(item[this.id]));
  }

  private report(): void {
    this.value = this.innerValue;
    this.host.dispatchEvent(new Event('change', { bubbles: true }));
  }
}
