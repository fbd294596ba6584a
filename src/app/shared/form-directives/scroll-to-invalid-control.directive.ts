import { Directive, ElementRef, inject } from '@angular/core';
import { leadToFault } from '../forms/first-fault';

/** A form that can't be sent yet leads to the first field that is in the way. */
@Directive({ selector: 'form[pnScrollToInvalidControl]', host: { '(submit)': 'focusFirstInvalid()' } })
export class ScrollToInvalidControlDirective {
  private readonly form = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected focusFirstInvalid(): void {
    leadToFault(this.form);
  }
}
