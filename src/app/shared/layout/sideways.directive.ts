import { afterNextRender, DestroyRef, Directive, ElementRef, inject, signal } from '@angular/core';

/** A row of columns that scrolls sideways: `<div pnSideways #row="pnSideways">` knows what is out of sight and pages to it. */
@Directive({ selector: '[pnSideways]', exportAs: 'pnSideways', host: { '(scroll)': 'measure()' } })
export class SidewaysDirective {
  readonly hasBefore = signal(false);
  readonly hasAfter = signal(false);
  private readonly row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    const sizes = new ResizeObserver(() => this.measure());
    afterNextRender(() => sizes.observe(this.row));
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
  }

  /** From right to left the distance counts below 0. */
  measure(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.row;
    this.hasBefore.set(Math.abs(scrollLeft) > 1);
    this.hasAfter.set(Math.abs(scrollLeft) + clientWidth < scrollWidth - 1);
  }

  /** By as many whole columns as fit. */
  page(step: 1 | -1): void {
    const column = this.row.firstElementChild!.clientWidth;
    const distance = Math.max(Math.floor(this.row.clientWidth / column), 1) * column;
    this.row.scrollBy({ left: (getComputedStyle(this.row).direction === 'rtl' ? -step : step) * distance, behavior: 'smooth' });
  }

  toStart(): void {
    this.row.scrollLeft = 0;
    this.measure();
  }
}
