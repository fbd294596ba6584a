import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/** A step that opens further down the page comes into sight. */
@Directive({ selector: '[pnScrollIntoView]' })
export class ScrollIntoViewDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => element.scrollIntoView({ behavior: 'smooth', block: 'center' }));
  }
}
