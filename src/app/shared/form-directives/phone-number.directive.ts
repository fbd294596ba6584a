import { Directive, ElementRef, inject, OnDestroy } from '@angular/core';
import { Regex } from '@app/core/constants/regex';

const ARABIC_DIGITS = /[\u0660-\u0669\u06f0-\u06f9]/g;

/** A phone number as people write it: digits of either script, "+", brackets, hyphens and blanks; nothing else gets in. */
@Directive({ selector: 'input[pnPhoneNumber]' })
export class PhoneNumberDirective implements OnDestroy {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  constructor() {
    // Capturing, so that the bound control already reads the cleaned text.
    this.field.addEventListener('input', this.clean, true);
  }

  ngOnDestroy(): void {
    this.field.removeEventListener('input', this.clean, true);
  }

  private readonly clean = (): void => {
    const { value, selectionStart } = this.field;
    const cleaned = cleanedNumber(value);
    if (cleaned === value) return;
    const caret = cleanedNumber(value.slice(0, selectionStart ?? value.length)).length;
    this.field.value = cleaned;
    this.field.setSelectionRange(caret, caret);
  };
}

function cleanedNumber(text: string): string {
  const latin = text.replace(ARABIC_DIGITS, (digit) => String(digit.charCodeAt(0) & 0xf));
  return [...latin]
    .filter((character) => /\d/.test(character) || Regex.phoneNumberAllowedSpecialChars.includes(character))
    .join('');
}
