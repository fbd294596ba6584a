import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  OnChanges,
  Output,
  SimpleChanges,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { FloatLabelType, MatFormFieldModule } from '@angular/material/form-field';
import { MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { isTextFilteredOut } from '@app/core/utilities/spelling.utility';
import { IconComponent } from '../../icon/icon.component';
import { NoDataResultComponent } from '../../no-data/no-data-result.component';
import { PnGroupByPipe } from '../../pipes';
import { SELECT } from './choose-by-typing.directive';
import { OptionFilterComponent } from './option-filter.component';

export interface ListedOption {
  key: any;
  value: string;
  /** The heading under which the option stands. */
  groupBy?: unknown;
}

/** Up to so many options are seen at a glance. */
export const maxToHideFilter = 10;

/**
 * The drop-down list behind every control that chooses from given options: one or several, with a filter
 * box when they are many, under headings, with a template, a foot and a message when there are none.
 */
@Component({
  selector: 'pn-option-list',
  imports: [
    FormsModule,
    IconComponent,
    MatFormFieldModule,
    SELECT,
    NgTemplateOutlet,
    NoDataResultComponent,
    OptionFilterComponent,
    PnGroupByPipe,
    TranslatePipe,
  ],
  templateUrl: './option-list.component.html',
  styleUrl: './option-list.component.scss',
  host: { '(pointerdown)': 'wake()', '(focusin)': 'wake()', '(keydown)': 'type($event)' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class OptionListComponent<Option extends ListedOption = ListedOption> implements OnChanges {
  /** None while they are being asked for. */
  @Input({ required: true }) options!: readonly Option[] | null;
  @Input({ required: true }) value: any;
  @Input({ transform: booleanAttribute }) multiple = false;
  /** The id of the list; a page's `label for` of that id names it. */
  @Input() boxId = '';
  @Input() label?: string;
  @Input() floatLabel: FloatLabelType = 'always';
  @Input() placeholder = '';
  @Input() disabled = false;
  @Input() required = false;
  @Input({ required: true }) errorState!: ErrorStateMatcher;
  @Input() error = '';
  /** The text of a first option that empties the value. */
  @Input() emptyOption?: string;
  @Input() hasGrouping = false;
  @Input() optionTemplate?: TemplateRef<unknown> | null;
  @Input() tagTemplate?: TemplateRef<unknown> | null;
  @Input() footer?: TemplateRef<unknown> | null;
  @Input() emptyMessage?: string;
  /** More tags than this become one that counts them. */
  @Input() maxTags = Infinity;
  /** The screen or the server does the filtering: it is asked with every text. */
  @Input() isAsking = false;
  /** There are no options because the answer failed. */
  @Input() hasFailed = false;

  @Output() readonly valueChange = new EventEmitter<any>();
  @Output() readonly ask = new EventEmitter<string>();
  @Output() readonly closed = new EventEmitter<void>();

  text = '';
  filteredOptions: readonly Option[] = [];
  selectedOptions: readonly Option[] = [];
  /** The chosen options that the filter leaves out: the open list holds them unseen, or it would forget them. */
  keptOptions: readonly Option[] = [];

  /** A long list is drawn when somebody turns to it: a form may hold ten of them with hundreds of options each. */
  private isAwake = false;
  /** By key; of a list that is asked for, the options of former answers too. */
  private readonly known = new Map<unknown, Option>();
  private readonly select = viewChild.required(MatSelect);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    // The whole form is drawn by then, the label too.
    afterNextRender(() => this.takeNameOfLabel());
  }

  get hasFilter(): boolean {
    return this.isAsking || (this.options?.length ?? 0) > maxToHideFilter;
  }

  ngOnChanges({ options }: SimpleChanges): void {
    if (options) {
      if (!this.isAsking) this.known.clear();
      for (const option of this.options ?? []) this.known.set(option.key, option);
    }
    this.sortOut();
  }

  wake(): void {
    if (this.isAwake) return;
    this.isAwake = true;
    this.sortOut();
    // The click that opens the list may come before the next round.
    this.changeDetector.detectChanges();
  }

  filterOptions(text: string): void {
    this.text = text;
    if (!this.isAsking) this.sortOut();
    else if (this.select().panelOpen) this.ask.emit(text);
  }

  /** Where several can be chosen, the kit swallows what is typed on the closed list: it is meant for the filter box. */
  protected type(event: KeyboardEvent): void {
    const { key, ctrlKey, altKey, metaKey } = event;
    const isLetter = key?.length === 1 && key !== ' ' && !ctrlKey && !altKey && !metaKey;
    if (!isLetter || !this.multiple || !this.hasFilter || this.disabled) return;
    event.preventDefault();
    this.filterOptions(this.text + key);
    this.select().open();
  }

  opened(isOpen: boolean): void {
    if (isOpen && this.isAsking) this.ask.emit(this.text);
    if (!isOpen) this.closed.emit();
  }

  /**
   * What was chosen first stays first, whatever the order of the list. A value without an option stays too: the list may be
   * cut down to what this user may choose.
   */
  choose(chosen: any): void {
    if (!this.multiple) return this.valueChange.emit(chosen);
    const former: unknown[] = this.value ?? [];
    const stays = (key: unknown) => chosen.includes(key) || !this.known.has(key);
    this.valueChange.emit([...former.filter(stays), ...chosen.filter((key: unknown) => !former.includes(key))]);
  }

  /** A label names only the browser's own inputs by itself. Without any, the placeholder does. */
  private takeNameOfLabel(): void {
    const labels = this.host.closest('form, [role=dialog], body')?.querySelectorAll<HTMLLabelElement>('label[for]') ?? [];
    const label = [...labels].find(({ htmlFor }) => htmlFor === this.boxId);
    const id = `${this.boxId}-label`;
    if (label) this.select().ariaLabelledby = label.id ||= id;
    else if (!this.label && !document.getElementById(id)) this.select().ariaLabel = this.placeholder;
    else return;
    this.changeDetector.detectChanges();
  }

  private sortOut(): void {
    const options = this.isAwake || !this.hasFilter ? (this.options ?? []) : [];
    const keys = new Set([this.value].flat());
    this.filteredOptions =
      this.isAsking || !this.text ? options : options.filter(({ value }) => !isTextFilteredOut(value, this.text));
    const shown = new Set(this.filteredOptions);
    this.selectedOptions = [...this.known.values()].filter(({ key }) => keys.has(key));
    this.keptOptions = this.selectedOptions.filter((option) => !shown.has(option));
  }
}
