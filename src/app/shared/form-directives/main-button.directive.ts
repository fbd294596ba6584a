import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';

const SINGLE_LINES = 'input:not([type=search], [type=checkbox], [type=radio], [type=file])';

/** The button that does what its dialog or filter is for: Enter in a single line presses it, unless an open list has taken the key. */
@Directive({ selector: '[apply-action-btn], [mainButton]' })
export class MainButtonDirective {
  constructor() {
    const button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let area: HTMLElement | null = null;
    const press = (event: KeyboardEvent) => {
      const { key, target, defaultPrevented } = event;
      if (key !== 'Enter' || defaultPrevented || !(target as Element).matches(SINGLE_LINES)) return;
      event.preventDefault();
      // Some fields take over what was typed only when they are left.
      target!.dispatchEvent(new Event('change'));
      setTimeout(() => button.click());
    };
    // Its frame takes it in with the first drawing.
    afterNextRender(() => {
      area = button.closest<HTMLElement>('[action-menu-filter], pn-modalTemplate');
      area?.addEventListener('keydown', press);
    });
    inject(DestroyRef).onDestroy(() => area?.removeEventListener('keydown', press));
  }
}
