import { DOCUMENT } from '@angular/common';
import { Directive, ElementRef, EventEmitter, inject, Output } from '@angular/core';

/**
 * Whoever comes to a box with a number and types replaces the old one: 30.50 beside 125 would be 12,530.50. That holds for the
 * first press, too, when Tab or a look at another window has led here before.
 */
@Directive({
  selector: 'input[pnTypeOver]',
  host: {
    '(focus)': 'enter()',
    '(mouseup)': 'release($event)',
    '(keydown.enter)': 'finish()',
    '(beforeinput)': 'goOn($event)',
    '(input)': 'type()',
    '(blur)': 'leave()',
  },
})
export class TypeOverDirective {
  /** Emits before the text is selected. */
  @Output() readonly entered = new EventEmitter<void>();
  private readonly box = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly page = inject(DOCUMENT);
  private isFirstPress = false;
  /** Also while another window has the focus. */
  private isTyped = false;
  private isBack = false;
  /** What was typed last, if it parts a number. */
  private mark = '';

  protected enter(): void {
    this.isFirstPress = true;
    this.isBack = this.isTyped;
    this.entered.emit();
    // Safari selects the text after Tab, too, and scrolls here only if that changes anything: the direction.
    if (this.box.value) this.box.setSelectionRange(0, this.box.value.length, 'backward');
  }

  /** The next press places the cursor. */
  protected release(event: MouseEvent): void {
    if (!this.isFirstPress) return;
    this.isFirstPress = false;
    // Safari would drop the selection now, and a press into a box that had the focus before has dropped it already.
    event.preventDefault();
    if (this.box.selectionStart === this.box.selectionEnd) this.box.select();
  }

  protected finish(): void {
    this.isTyped = false;
  }

  /** Whoever has typed 45 and looked the cents up goes on with ".50", after "45." with "50". A phone gives that text, but no key. */
  protected goOn(event: InputEvent): void {
    const { selectionStart, selectionEnd, value } = this.box;
    const isSelected = !selectionStart && selectionEnd === value.length;
    const more = (/\p{Nd}/u.test(event.data ?? '') ? this.mark : '') + event.data;
    if (!this.isBack || !isSelected || !event.cancelable || !/^[.,\u060C\u066B]\p{Nd}?$/u.test(more)) return;
    event.preventDefault();
    // Some boxes keep the point, others write the number anew.
    this.box.setRangeText(more, value.replace(/[.,\u060C\u066B]$/, '').length, value.length, 'end');
    this.box.dispatchEvent(new Event('input', { bubbles: true }));
  }

  protected type(): void {
    this.isTyped = true;
    this.mark = /[.,\u060C\u066B]$/.exec(this.box.value)?.[0] ?? '';
    this.isBack = this.isFirstPress = false;
  }

  protected leave(): void {
    this.isFirstPress = false;
    this.isTyped &&= this.page.activeElement === this.box;
  }
}
