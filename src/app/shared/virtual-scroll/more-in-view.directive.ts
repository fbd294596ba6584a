import { ListRange } from '@angular/cdk/collections';
import { Directive, ElementRef, Input, NgZone, OnDestroy, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { VirtualScrollDataSource } from './virtual-scroll-data-source';

/** How far ahead of the visible part the next rows are drawn. */
const AHEAD = '800px';
const STEP = 20;

/**
 * Stands at the end of an endless list whose rows differ in height. It lets `end` grow while it comes into view:
 * the list draws its rows up to there, and the source fetches their pages.
 */
@Directive({ selector: '[pnMoreInView]', exportAs: 'more' })
export class MoreInViewDirective implements OnDestroy {
  end = STEP;
  private source?: VirtualScrollDataSource;
  private readonly viewChange = new BehaviorSubject<ListRange>({ start: 0, end: STEP });
  private readonly host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly observer = new IntersectionObserver(([{ isIntersecting }]) => isIntersecting && this.grow(), { scrollMargin: AHEAD });

  constructor() {
    this.observer.observe(this.host);
  }

  @Input() set pnMoreInView(source: VirtualScrollDataSource | undefined) {
    if (source === this.source) return;
    this.source = source;
    source?.connect({ viewChange: this.viewChange });
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }

  private grow(): void {
    if (!this.source || this.end >= this.source.cachedData.length) return;
    this.zone.run(() => {
      this.end += STEP;
      this.viewChange.next({ start: 0, end: this.end });
    });
    // Asked anew, the observer also tells of an end that is still in view.
    this.observer.unobserve(this.host);
    this.observer.observe(this.host);
  }
}
