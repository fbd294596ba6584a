import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

const TEXT_FIELD = 'input:not([type=search], [type=checkbox], [type=radio], [role=combobox])';

/** The button that applies a filter. Enter in one of the filter's text fields presses it. */
@Directive({ selector: '[apply-action-btn]' })
export class ApplyButtonDirective {
  constructor() {
    const button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const pressOnEnter = ({ key, target, isComposing, defaultPrevented }: KeyboardEvent) => {
      if (key !== 'Enter' || isComposing || defaultPrevented) return;
      // The field takes over what was typed first.
      if (target instanceof Element && target.matches(TEXT_FIELD)) setTimeout(() => button.click());
    };
    afterNextRender(() => button.closest<HTMLElement>('[action-menu-filter]')?.addEventListener('keydown', pressOnEnter));
  }
}
