import { AfterViewChecked, Directive, ElementRef, inject, Input, numberAttribute } from '@angular/core';

/** Gives a control's own field, wherever it lies inside the control, its place in the keyboard's order. */
@Directive({ selector: '[pnTabIndex]' })
export class TabIndexDirective implements AfterViewChecked {
  @Input({ transform: numberAttribute }) pnTabIndex = 0;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngAfterViewChecked(): void {
    const field = this.host.matches('input, textarea, button')
      ? this.host
      : this.host.querySelector<HTMLElement>('input, textarea, [role=combobox]');
    if (field && field.tabIndex !== this.pnTabIndex) field.tabIndex = this.pnTabIndex;
  }
}
