import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';
import { leadTo } from '@app/core/heard/kept-focus';

/** A step that opens further down the page comes into sight. */
@Directive({ selector: '[pnScrollIntoView]' })
export class ScrollIntoViewDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      leadTo(element);
      element.scrollIntoView({ behavior: 'smooth', block: 'center' });
    });
  }
}
