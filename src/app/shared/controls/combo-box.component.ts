import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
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
import { isTextFilteredOut } from '@app/core/utilities/spelling.utility';
import { NoDataResultComponent } from '../no-data/no-data-result.component';
import { controlImports } from './control-imports';
import { Item, ItemsControl } from './items-control';

/** A text box with a list: an item is picked, or its name or something new is typed. */
@Component({
  selector: 'pn-combobox',
  imports: [...controlImports, MatAutocompleteModule, NgTemplateOutlet, NoDataResultComponent],
  templateUrl: './combo-box.component.html',
  host: { '[class.text-view]': 'txtView' },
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
  @Input() placeholder = '';
  /** A text with suggestions: typing filters nothing, and no button opens the list. */
  @Input({ transform: booleanAttribute }) txtView = false;
  /** Only an item counts: the form gets its value, and nothing for a text that names none. */
  @Input({ transform: booleanAttribute }) preventAddNewValue = false;
  /** Keeps the text once when the screen next takes the value back. */
  @Input() preventClearSelectedValue = false;
  /** The form around it waits for the list by itself, so each Enter is for the form, too. */
  @Input({ transform: booleanAttribute }) formHeedsLookUp = false;
  @Output() readonly pnTextChange = new EventEmitter<string>();
  /** Hands the control to a screen that acts on it. */
  @Output() readonly comboBox = new EventEmitter<ComboBoxComponent>();

  value: any = null;
  text = '';
  isOpen = false;
  /** The last Enter took a name of which only the beginning was typed. */
  isCompleted = false;
  /** The items in the open list; none while they are being asked for. */
  listed: Item[] | null = [];
  readonly nameOf = (item: Item | string | null) => (typeof item === 'string' ? item : String(item?.[this.textField] ?? ''));

  private typedText = '';
  private canComplete = false;
  private keepsText = false;
  private isEntered = false;
  private readonly input = viewChild.required<unknown, ElementRef<HTMLInputElement>>('input', { read: ElementRef });
  private readonly trigger = viewChild.required(MatAutocompleteTrigger);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private formElement: HTMLFormElement | null = null;

  ngOnChanges({ data, pnModel, pnText, preventClearSelectedValue }: SimpleChanges): void {
    if (preventClearSelectedValue) this.keepsText = this.preventClearSelectedValue;
    if (data && !this.isAsking) this.setItems(this.data ?? []);
    if (pnText) this.text = this.pnText ?? '';
    if (pnModel) this.showValue(this.pnModel === '' ? null : (this.pnModel ?? null), !!pnText);
    if (pnText || pnModel) this.show();
  }

  ngOnInit(): void {
    this.comboBox.emit(this);
    // A text that the browser filled in by itself reaches the form before the form is read.
    this.formElement = this.host.closest('form');
    this.formElement?.addEventListener('submit', this.commit, true);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.formElement?.removeEventListener('submit', this.commit, true);
  }

  open(): void {
    if (this.isOpen || this.disabled) return;
    this.isOpen = true;
    // A name that was typed and is still to be chosen from the list.
    this.typedText = this.preventAddNewValue && this.value === null ? (this.box.value ?? '').trim() : '';
    this.canComplete = false;
    if (!this.isAsking) this.listItems();
    else {
      this.listed = null;
      this.ask({ text: this.typedText });
    }
    this.input().nativeElement.focus();
    this.trigger().openPanel();
  }

  close(): void {
    this.trigger().closePanel();
    this.isOpen = false;
  }

  type({ inputType, isComposing }: InputEvent): void {
    this.isOpen = true;
    this.isEntered = false;
    this.typedText = this.input().nativeElement.value;
    this.canComplete = !!inputType?.startsWith('insert') && !isComposing;
    if (this.isAsking) this.askSoon(this.typedText);
    else this.listItems();
  }

  pick(item: Item | (() => void)): void {
    if (typeof item === 'function') return item();
    this.commitChoice(item, this.nameOf(item));
    this.input().nativeElement.dispatchEvent(new Event('change'));
  }

  clear(): void {
    this.commitChoice(null, '');
    this.input().nativeElement.focus();
  }

  /** Takes over what was typed. The name of an item stands for the item. */
  readonly commit = (): void => {
    const text = this.input().nativeElement.value.trim();
    if (text === this.text) return;
    const item = this.onlyOneNamed(text);
    this.commitChoice(item, item ? this.nameOf(item) : text);
  };

  /**
   * The first Enter takes what the open list offers, the next one is for the form or dialog; while the list is still to
   * come, it waits. A highlighted item is picked by the list itself.
   */
  enter(event: Event): void {
    const { activeOption, panelOpen } = this.trigger();
    if (activeOption) return;
    if (!this.formHeedsLookUp && (panelOpen || this.isLookingUp)) event.preventDefault();
    this.isEntered = this.isLookingUp && !this.formHeedsLookUp;
    if (this.isEntered) return;
    this.isCompleted = !!this.typedText && this.typedText !== this.input().nativeElement.value;
    this.commit();
    // What was typed may be nobody, and the list offers to add them.
    if (this.value !== null || !this.preventAddNewValue || !this.text) this.close();
  }

  /** What was typed is there to be seen, so the field doesn't say that it is empty. */
  override get messageKey(): string {
    const key = super.messageKey;
    return key === this.requiredKey && this.preventAddNewValue && this.box.value ? 'validationsMsg.notInList' : key;
  }

  protected get ownItems(): Item[] | null | undefined {
    return this.data;
  }

  protected override setItems(items: Item[]): void {
    super.setItems(items);
    // Whoever has emptied the box is about to type another name.
    const isTyping = this.isOpen && (this.box.value ?? '') !== this.text;
    const held = this.itemOf(this.value);
    if (held && !isTyping) {
      this.text = this.nameOf(held);
      this.show();
    }
    if (this.isOpen) this.listItems();
    this.takeEarlyName();
  }

  /** A quick typist has pressed Enter or left the field before the list comes; a name that only one item has still counts. */
  private takeEarlyName(): void {
    const entered = this.isEntered && this.onlyOneNamed(this.typedText.trim());
    this.isEntered = false;
    if (entered) {
      this.pick(entered);
      return this.close();
    }
    if (this.value !== null || !this.text || this.text !== this.askedText.trim() || this.box.value?.trim() !== this.text) return;
    const item = this.onlyOneNamed(this.text);
    if (item) this.pick(item);
  }

  /** Namesakes can only be told apart in the list. */
  private onlyOneNamed(name: string): Item | null {
    const named = this.items?.filter((item) => this.nameOf(item).toLowerCase() === name.toLowerCase()) ?? [];
    return named.length === 1 ? named[0] : null;
  }

  private showValue(value: unknown, hasText: boolean): void {
    if (value === this.value) return;
    this.value = value;
    const item = this.itemOf(value);
    if (item) this.text = this.nameOf(item);
    else if (value === null && this.keepsText) this.keepsText = false;
    else if (!hasText) {
      this.text = '';
      if (value && this.isAsking) this.ask({ value });
    }
  }

  private commitChoice(item: Item | null, text: string): void {
    this.value = item && item[this.valueField];
    this.text = text;
    this.typedText = '';
    this.show();
    if (this.preventAddNewValue) this.updateFormControl(this.value);
    this.pnModelChange.emit(this.value);
    this.valueChange.emit(this.value);
    if (!this.preventAddNewValue) this.updateFormControl(text);
    this.pnTextChange.emit(text);
  }

  private itemOf(value: unknown): Item | undefined {
    return value === null ? undefined : this.items?.find((item) => item[this.valueField] === value);
  }

  private listItems(): void {
    const filter = this.isAsking || this.txtView ? '' : this.typedText;
    this.listed = (this.items ?? []).filter((item) => !isTextFilteredOut(this.nameOf(item), filter));
    this.complete();
  }

  /** Writes the rest of the first item that begins like the typed text, selected, so that typing on replaces it. */
  private complete(): void {
    const input = this.input().nativeElement;
    const typed = this.typedText;
    if (!this.canComplete || !typed || input.value !== typed || document.activeElement !== input) return;
    const name = this.listed!.map(this.nameOf).find((one) => one.toLowerCase().startsWith(typed.toLowerCase()));
    if (!name) return;
    input.value = typed + name.slice(typed.length);
    input.setSelectionRange(typed.length, input.value.length);
  }

  private show(): void {
    this.box.setValue(this.text);
  }
}
