import { Directive, ElementRef, inject, Input, OnChanges, OnDestroy, signal } from '@angular/core';

const PORTION = 20;

/**
 * Stands at the end of a list that is loaded whole and whose rows differ in height. The list draws its rows up to `end()`,
 * which grows whenever the end of the list comes near the view.
 */
@Directive({ selector: '[pnPortions]', exportAs: 'portions' })
export class PortionsDirective implements OnChanges, OnDestroy {
  /** How many rows there are. */
  @Input('pnPortions') total = 0;
  readonly end = signal(PORTION);

  private readonly host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly observer = new IntersectionObserver((seen) => seen.at(-1)!.isIntersecting && this.grow(), {
    scrollMargin: '800px',
  });

  ngOnChanges(): void {
    this.lookAgain();
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }

  private grow(): void {
    if (this.end() >= this.total) return;
    this.end.update((end) => end + PORTION);
    this.lookAgain();
  }

  /** Asked anew, the observer also tells of an end that has stayed in view. */
  private lookAgain(): void {
    this.observer.unobserve(this.host);
    this.observer.observe(this.host);
  }
}
