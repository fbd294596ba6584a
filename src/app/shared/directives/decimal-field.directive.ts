import { DOCUMENT } from '@angular/common';
import { Directive, ElementRef, inject, Input } from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { readTypedNumber } from '@app/core/formats/typed-number';

/**
 * A text box that holds a number, or an amount with `pnDecimal="money"`. Browsers drop a comma typed into their own number
 * boxes, unless they are set to a language that writes one: "25,50" became 2550.
 */
@Directive({
  selector: 'input[pnDecimal]',
  host: {
    type: 'text',
    inputmode: 'decimal',
    autocomplete: 'off',
    '(input)': 'type($event.isComposing)',
    '(compositionend)': 'type()',
    '(blur)': 'touched()',
  },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: DecimalFieldDirective, multi: true }],
})
export class DecimalFieldDirective implements ControlValueAccessor {
  /** "answer" keeps a text that is no number, for a field that says so. */
  @Input() pnDecimal: 'money' | 'answer' | '' = '';
  protected touched = () => {};
  private readonly box = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly mark = (0.5).toLocaleString(inject(DOCUMENT).documentElement.lang || 'en').includes(',') ? ',' : '.';
  private changed = (_value: number | null) => {};

  writeValue(value: number | null | undefined): void {
    this.box.value = String(value ?? '').replace('.', this.mark);
  }

  registerOnChange(changed: (value: number | null) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(isDisabled: boolean): void {
    this.box.disabled = isDisabled;
  }

  protected type(isComposing = false): void {
    const { value } = this.box;
    const isAnswer = this.pnDecimal === 'answer';
    const kept = isAnswer ? value : value.replace(/[^\p{Nd}.,،，、。．/／\u066B\u2212()\s-]/gu, '');
    // An input method would write its digits a second time into a box that is changed meanwhile.
    if (kept !== value && !isComposing) this.box.value = kept;
    // In an amount the slash is a slip, but "1/2" is no answer.
    const isFraction = isAnswer && value.includes('/');
    this.changed(isFraction ? null : readTypedNumber(kept, this.pnDecimal === 'money' ? undefined : this.mark));
  }
}
