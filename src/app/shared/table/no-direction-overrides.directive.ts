import { DestroyRef, Directive, ElementRef, inject, NgZone } from '@angular/core';
import { withoutDirectionOverrides } from '@app/core/utilities/direction-overrides';

/**
 * Keeps direction overrides out of everything that an element shows. Cells are drawn by each screen's own templates
 * and no style can switch these characters off, so they are taken out of the drawn texts; the records stay as they are.
 */
@Directive({ selector: '[pnNoDirectionOverrides]' })
export class NoDirectionOverridesDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const observer = inject(NgZone).runOutsideAngular(() => new MutationObserver(() => cleanTexts(element)));
    observer.observe(element, { subtree: true, childList: true, characterData: true });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}

function cleanTexts(element: HTMLElement): void {
  const texts = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  for (let text = texts.nextNode(); text; text = texts.nextNode()) {
    const clean = withoutDirectionOverrides(text.nodeValue);
    if (clean !== text.nodeValue) text.nodeValue = clean;
  }
}
