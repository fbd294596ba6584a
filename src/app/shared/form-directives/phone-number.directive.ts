import { Directive, ElementRef, inject } from '@angular/core';
import { Regex } from '@app/core/constants/regex';

const ARABIC_DIGITS = /[\u0660-\u0669\u06f0-\u06f9]/g;

/** A phone number as people write it: digits of either script, "+", brackets, hyphens and blanks; nothing else gets in. */
@Directive({ selector: 'input[pnPhoneNumber]' })
export class PhoneNumberDirective {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  constructor() {
    // Capturing, so that the bound control already reads the cleaned text.
    for (const kind of ['input', 'compositionend']) this.field.addEventListener(kind, this.clean, true);
  }

  private readonly clean = (event: Event): void => {
    // An input method would write its digits a second time into a box that is changed meanwhile.
    if ((event as InputEvent).isComposing) return;
    const { value, selectionStart } = this.field;
    const cleaned = cleanedNumber(value);
    if (cleaned === value) return;
    const caret = cleanedNumber(value.slice(0, selectionStart ?? value.length)).length;
    this.field.value = cleaned;
    this.field.setSelectionRange(caret, caret);
    // On Android, forms read nothing when a composition ends.
    if (event.type === 'compositionend') this.field.dispatchEvent(new Event('input'));
  };
}

function cleanedNumber(text: string): string {
  // Japanese and Chinese keyboards write wide signs.
  const latin = text.normalize('NFKC').replace(ARABIC_DIGITS, (digit) => String(digit.charCodeAt(0) & 0xf));
  return [...latin]
    .filter((character) => /\d/.test(character) || Regex.phoneNumberAllowedSpecialChars.includes(character))
    .join('');
}
