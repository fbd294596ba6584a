import { inject, Injectable, NgZone } from '@angular/core';
import { WINDOW } from '@app/core/settings/window';

/** Both edges in pixels from the top of the page, as if nothing were scrolled. */
export interface FreeRoom {
  /** Where the element begins, pushed down by the height of what must stay visible below it. */
  top: number;
  /** Where the room ends: the bottom edge of the surrounding content area, dialog or window. */
  bottom: number;
}

export interface FreeHeightOptions {
  /** The area to stay in; without one: the dialog's or page's content area around the element, else the window. */
  within?: HTMLElement | null;
  /** An element below, such as a pager, that must stay visible too. */
  below?: HTMLElement | null;
}

/** The scrolling areas that the shell and the dialog frame offer. */
const CONTENT_AREAS = '.dialog-content, .layout-content';

/**
 * Tells how much height is left from an element's top to the end of its surroundings.
 * It measures outside change detection and only when a size changed, so a measurement never causes the next one.
 */
@Injectable({ providedIn: 'root' })
export class FreeHeightService {
  private readonly window = inject(WINDOW);
  private readonly zone = inject(NgZone);

  /** Calls `changed` with each new room until the returned function is called. */
  watch(element: HTMLElement, changed: (room: FreeRoom) => void, options: FreeHeightOptions = {}): () => void {
    return this.zone.runOutsideAngular(() => {
      const area = options.within ?? element.parentElement?.closest<HTMLElement>(CONTENT_AREAS) ?? null;
      let last: FreeRoom | undefined;
      let frame = 0;
      const measure = () => {
        const room = this.measure(element, area, options.below);
        if (!room || (room.top === last?.top && room.bottom === last.bottom)) return;
        changed((last = room));
      };
      const soon = () => {
        this.window.cancelAnimationFrame(frame);
        frame = this.window.requestAnimationFrame(measure);
      };
      const observer = new ResizeObserver(soon);
      surroundings(element, area).forEach((around) => observer.observe(around));
      if (options.below) observer.observe(options.below);
      this.window.addEventListener('resize', soon);
      return () => {
        this.window.cancelAnimationFrame(frame);
        this.window.removeEventListener('resize', soon);
        observer.disconnect();
      };
    });
  }

  private measure(element: HTMLElement, area: HTMLElement | null, below?: HTMLElement | null): FreeRoom | null {
    // An element on a hidden tab has no place yet; the observer reports when it gets one.
    if (!element.offsetParent) return null;
    const top = pageTop(element) + (below?.offsetHeight ?? 0);
    return { top, bottom: area ? innerBottom(area) : this.window.innerHeight };
  }
}

/** Whatever grows above the element changes the size of something around it. */
function surroundings(element: HTMLElement, area: HTMLElement | null): HTMLElement[] {
  const found: HTMLElement[] = [];
  for (let around = element.parentElement; around; around = around.parentElement) {
    found.push(around);
    if (around === area) break;
  }
  return found;
}

/** Neither scrolling nor a dialog that is still growing into view moves this edge. */
function pageTop(element: HTMLElement): number {
  let top = element.offsetTop;
  for (let parent = element.offsetParent as HTMLElement | null; parent; parent = parent.offsetParent as HTMLElement | null) {
    top += parent.offsetTop + parent.clientTop;
  }
  return top;
}

/** An area that grows with its content ends at its greatest height. */
function innerBottom(area: HTMLElement): number {
  const style = getComputedStyle(area);
  const greatest = style.maxHeight.endsWith('px')
    ? parseFloat(style.maxHeight) - parseFloat(style.borderBottomWidth)
    : area.offsetHeight;
  return pageTop(area) + greatest - parseFloat(style.paddingBottom);
}
