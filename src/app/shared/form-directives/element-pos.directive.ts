import { Directive, ElementRef, inject } from '@angular/core';

/** Where the caret stands in a message, for whoever inserts something there. */
@Directive({ selector: 'textarea[pnElementPos], input[pnElementPos]', exportAs: 'elementPos' })
export class ElementPosDirective {
  private readonly field = inject<ElementRef<HTMLTextAreaElement>>(ElementRef).nativeElement;

  get cursorPosition(): number {
    return this.field.selectionStart;
  }
}
