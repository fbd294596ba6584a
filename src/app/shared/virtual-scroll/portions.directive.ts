import { ListRange } from '@angular/cdk/collections';
import { Directive, ElementRef, inject, Input, NgZone, OnDestroy, signal } from '@angular/core';
import { BehaviorSubject, Subscription } from 'rxjs';
import type { VirtualScrollDataSource } from './virtual-scroll-data-source';

const PORTION = 20;

/**
 * Stands at the end of a list whose rows differ in height. The list draws its rows up to `end()`, which grows whenever
 * the end of the list comes near the view.
 */
@Directive({ selector: '[pnPortions]', exportAs: 'portions' })
export class PortionsDirective implements OnDestroy {
  readonly end = signal(PORTION);

  private rows: number | VirtualScrollDataSource = 0;
  private slots?: Subscription;
  private readonly viewChange = new BehaviorSubject<ListRange>({ start: 0, end: PORTION });
  private readonly zone = inject(NgZone);
  private readonly host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly observer = new IntersectionObserver((seen) => seen.at(-1)!.isIntersecting && this.grow(), {
    scrollMargin: '800px',
  });

  /** How many rows there are, or the source of an endless list, which then fetches the pages that are drawn. */
  @Input() set pnPortions(rows: number | VirtualScrollDataSource | undefined) {
    this.rows = rows ?? 0;
    this.slots?.unsubscribe();
    if (typeof this.rows === 'number') this.lookAgain();
    else this.slots = this.rows.connect({ viewChange: this.viewChange }).subscribe(() => this.lookAgain());
  }

  ngOnDestroy(): void {
    this.slots?.unsubscribe();
    this.observer.disconnect();
  }

  private grow(): void {
    const total = typeof this.rows === 'number' ? this.rows : this.rows.cachedData.length;
    if (this.end() >= total) return;
    this.zone.run(() => {
      this.end.update((end) => end + PORTION);
      this.viewChange.next({ start: 0, end: this.end() });
    });
    this.lookAgain();
  }

  /** Asked anew, the observer also tells of an end that has stayed in view. */
  private lookAgain(): void {
    this.observer.unobserve(this.host);
    this.observer.observe(this.host);
  }
}
