import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  OnChanges,
  OnInit,
  Output,
  SimpleChanges,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { MatAutocompleteModule, MatAutocompleteTrigger } from '@angular/material/autocomplete';
import { FloatLabelType } from '@angular/material/form-field';
import { isTextFilteredOut, plainText } from '@app/core/utilities/spelling.utility';
import { NoDataResultComponent } from '../no-data/no-data-result.component';
import { FORGET_TYPED, markUnfinished } from '../requests/unfinished-fields';
import { controlImports } from './control-imports';
import { Item, ItemsControl } from './items-control';

/** Without what may follow it: the name in another script, a number or an address in brackets. */
export const wholeName = (name: string) => plainText(name).replace(/([a-z]) (\(.*[@\d].*\)|[^a-z\d]+)$/, '$1');

/**
 * A text box with a list: an item is picked, or its name or something new is typed. Where only items count, and wherever people
 * are asked for, somebody is chosen in the list, or by Enter or Tab; another text is nobody, and whatever would use it waits.
 */
@Component({
  selector: 'pn-combobox',
  imports: [...controlImports, MatAutocompleteModule, NgTemplateOutlet, NoDataResultComponent],
  templateUrl: './combo-box.component.html',
  host: { '[class.text-view]': 'txtView', [`(${FORGET_TYPED})`]: 'reset()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ComboBoxComponent extends ItemsControl implements OnChanges, OnInit {
  @Input() data?: Item[] | null;
  @Input() pnModel?: any;
  @Input() pnText?: string | null;
  @Input() textField = 'Value';
  @Input() valueField = 'Key';
  /** Draws an item of the list; receives it. */
  @Input() template?: TemplateRef<unknown> | null;
  /** What the list offers besides its items, at its end. */
  @Input() additions: readonly { textKey: string; open: () => void }[] = [];
  @Input() listClass = '';
  @Input() label = '';
  @Input() floatLabel: FloatLabelType = 'always';
  @Input() placeholder = '';
  /** A text with suggestions: typing filters nothing, and only typing opens the list. */
  @Input({ transform: booleanAttribute }) txtView = false;
  /** Only an item counts: the form gets its value, and nothing for a text that names none. */
  @Input({ transform: booleanAttribute }) preventAddNewValue = false;
  /** Whoever is chosen counts only once the button beside the box is pressed. */
  @Input({ transform: booleanAttribute }) isForButton = false;
  /** The form around it finds out by itself who is meant by another text: only a completed name must be seen first. */
  @Input({ transform: booleanAttribute }) formHeedsLookUp = false;
  @Output() readonly pnTextChange = new EventEmitter<string>();
  /** Hands the control to a screen that acts on it. */
  @Output() readonly comboBox = new EventEmitter<ComboBoxComponent>();

  value: any = null;
  text = '';
  /** The items in the open list; null while they are being asked for. */
  listed?: Item[] | null;
  readonly nameOf = (item: Item | string | null) => (typeof item === 'string' ? item : String(item?.[this.textField] ?? ''));

  /** What stands there is nobody, or may be somebody who isn't chosen. */
  private isNobody = false;
  /** What was typed of the name that the box completes. */
  private begun = '';
  /** Enter or Tab came before the list did. */
  private isEarly = false;
  private readonly input = viewChild.required<unknown, ElementRef<HTMLInputElement>>('input', { read: ElementRef });
  private readonly trigger = viewChild.required(MatAutocompleteTrigger);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyed = inject(DestroyRef);

  ngOnChanges({ data, pnModel, pnText }: SimpleChanges): void {
    if (data && !this.isAsking) this.setItems(this.data ?? []);
    const value = pnModel ? (this.pnModel === '' ? null : (this.pnModel ?? null)) : this.value;
    const text = pnText ? (this.pnText ?? '') : this.text;
    // The screen may only give back what it was told; what is being typed outlasts that.
    if (value !== this.value) this.showValue(value, pnText ? text : '');
    else if (text !== this.text) this.show(text);
  }

  ngOnInit(): void {
    this.comboBox.emit(this);
    // A text that the browser filled in by itself reaches the form before the form is read.
    const form = this.host.closest('form');
    form?.addEventListener('submit', this.commit, true);
    this.destroyed.onDestroy(() => form?.removeEventListener('submit', this.commit, true));
  }

  /** Lists everything, or what fits a text that isn't chosen. */
  open(): void {
    if (this.disabled || (this.txtView && !this.typed)) return;
    this.input().nativeElement.focus();
    if (this.trigger().panelOpen) return;
    this.listed = null;
    const isChosen = this.preventAddNewValue ? this.value !== null : !this.isNobody;
    const text = isChosen && this.typed === this.text ? '' : this.typed;
    if (this.isAsking) this.ask({ text });
    else this.listItems(text);
    this.trigger().openPanel();
  }

  close(): void {
    this.trigger().closePanel();
    this.listed = undefined;
  }

  type({ inputType, isComposing }: InputEvent): void {
    const text = this.input().nativeElement.value;
    this.begun = inputType?.startsWith('insert') && !isComposing ? text : '';
    this.isEarly = false;
    this.forgetMarked();
    this.mark(false);
    this.forgetQuestion();
    if (!text) return this.close();
    this.listed ??= null;
    if (this.isAsking) this.askSoon(text);
    else this.listItems(text);
  }

  pick(item: Item | (() => void)): void {
    if (typeof item === 'function') return item();
    this.commitChoice(item, this.nameOf(item));
    this.input().nativeElement.dispatchEvent(new Event('change'));
  }

  /** For somebody who isn't in the list, but is called like the beginning of somebody there. A namesake would be refused. */
  protected get newName(): string {
    if (!this.isAsking || this.preventAddNewValue || !this.listed?.length) return '';
    const name = this.begun.trim();
    return this.listed.some((item) => wholeName(this.nameOf(item)) === wholeName(name)) ? '' : name;
  }

  protected readonly takeTyped = () => this.commitChoice(null, this.begun.trim());

  clear(): void {
    this.reset();
    this.input().nativeElement.focus();
  }

  reset(): void {
    this.commitChoice(null, '');
  }

  /** Takes over what was typed. Only a name that is all there is to an item stands for it, as a city's does. */
  readonly commit = (): void => {
    const { typed } = this;
    const text = (this.preventAddNewValue && this.begun.trim()) || typed;
    if (typed === this.text && text === typed) return this.decide();
    const item = this.isForPeople ? null : this.named;
    this.commitChoice(item, item ? this.nameOf(item) : text);
  };

  /** The first Enter is for the list, also while that is still to come, the next one for the form or dialog. */
  enter(event: Event): void {
    // The kit has picked a marked item.
    if (event.defaultPrevented) return;
    const isCompleted = !!this.begun && this.begun !== this.input().nativeElement.value;
    const isForList = this.formHeedsLookUp ? isCompleted : this.trigger().panelOpen || this.isLookingUp;
    if (this.typed && isForList) event.preventDefault();
    this.take();
  }

  /** Enter and Tab choose who is marked, or whose name stands there. */
  take(marked?: Item): void {
    const isChanged = this.value === null || !!this.begun || this.typed !== this.text;
    this.isEarly = isChanged && this.isLookingUp && !marked;
    if (this.isEarly) return;
    const item = marked ?? (isChanged && this.named);
    if (item) this.pick(item);
    else this.commit();
    // What was typed may be nobody, and the list offers others, or to add them.
    if (!this.isNobody) this.close();
  }

  /** What the screen says of the text goes first, unless it thinks that there is none. */
  protected override get problemKey(): string {
    const isOurs = !this.errorKey || this.errorKey === this.requiredKey;
    return isOurs && this.isNobody && !this.isLookingUp ? 'validationsMsg.notInList' : '';
  }

  /** Tells two people of one name apart. */
  protected detailOf({ Value, Description }: Item): string {
    return Value && Description?.startsWith(Value) ? Description.slice(Value.length) : '';
  }

  protected get ownItems(): Item[] | null | undefined {
    return this.data;
  }

  protected override setItems(items: Item[]): void {
    super.setItems(items);
    const held = this.itemOf(this.value);
    // Whoever has emptied the box is about to type another name.
    if (held && (this.listed === undefined || this.typed === this.text)) this.show(this.nameOf(held));
    const item = this.isEarly && this.named;
    this.isEarly = false;
    if (item) {
      this.pick(item);
      return this.close();
    }
    if (this.text && this.typed === this.text) this.decide();
    if (this.listed !== undefined) this.listItems(this.begun);
  }

  private get typed(): string {
    return this.input().nativeElement.value.trim();
  }

  private get isForPeople(): boolean {
    return this.preventAddNewValue || this.isAsking;
  }

  /** The only item of the name that stands there. Nobody else in a list of people may begin like what was typed. */
  private get named(): Item | undefined {
    const begun = plainText(this.begun || this.typed);
    const isAlike = (item: Item) => (this.isForPeople ? plainText(this.nameOf(item)).startsWith(begun) : this.isWhole(item));
    const found = this.items?.filter(isAlike) ?? [];
    return found.length === 1 && this.isWhole(found[0]) ? found[0] : undefined;
  }

  private readonly isWhole = (item: Item) => wholeName(this.nameOf(item)) === wholeName(this.typed);

  /** Another text is a new name, where there may be one. */
  private decide(): void {
    this.forgetMarked();
    const isListed = () => this.isAsking && !!this.items?.some(this.isWhole);
    this.mark(this.value === null && !!this.text && (this.preventAddNewValue || isListed()));
  }

  private mark(isNobody: boolean): void {
    this.isNobody = isNobody;
    markUnfinished(this.host, !this.formHeedsLookUp && (isNobody || (this.isForButton && !!this.text)));
  }

  private showValue(value: unknown, text: string): void {
    this.value = value;
    const item = this.itemOf(value);
    this.show(item ? this.nameOf(item) : text);
    if (!this.text && value && this.isAsking) this.ask({ value });
  }

  /** Whoever is marked in the list was meant before another was typed or chosen, or the box was left. */
  private forgetMarked(): void {
    this.trigger().autocomplete._keyManager.setActiveItem(-1);
  }

  private commitChoice(item: Item | null | undefined, text: string): void {
    this.value = item?.[this.valueField] ?? null;
    this.show(text);
    this.decide();
    if (this.preventAddNewValue) this.updateFormControl(this.value);
    this.pnModelChange.emit(this.value);
    this.valueChange.emit(this.value);
    if (!this.preventAddNewValue) this.updateFormControl(text);
    this.pnTextChange.emit(text);
  }

  private itemOf(value: unknown): Item | undefined {
    return value === null ? undefined : this.items?.find((item) => item[this.valueField] === value);
  }

  private listItems(text: string): void {
    const filter = this.isAsking || this.txtView ? '' : text;
    this.listed = (this.items ?? []).filter((item) => !isTextFilteredOut(this.nameOf(item), filter));
    this.complete();
  }

  /** Writes the rest of the first item that begins like the typed text, selected, so that typing on replaces it. */
  private complete(): void {
    const input = this.input().nativeElement;
    const { begun } = this;
    if (!begun || input.value !== begun || document.activeElement !== input) return;
    const completed = (name: string) => begun + name.slice(begun.length);
    // A new text's accents are meant: "Café" is no "Cafeteria".
    const spelt = this.isForPeople ? plainText : (text: string) => text.toLowerCase();
    const names = this.listed!.map(this.nameOf).filter((one) => spelt(completed(one)) === spelt(one));
    // Whole words may be a new name, such as "Nurse" beside "Nurse Practitioner".
    const isWhole = names.some((one) => !/^[\p{L}\p{M}\p{N}]/u.test(one.slice(begun.length)));
    if (!names.length || (isWhole && !this.isForPeople)) return;
    input.value = completed(names[0]);
    input.setSelectionRange(begun.length, input.value.length);
  }

  private show(text: string): void {
    this.text = text;
    this.begun = '';
    this.mark(false);
    this.box.setValue(text);
  }
}
