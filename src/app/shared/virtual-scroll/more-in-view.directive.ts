import { ListRange } from '@angular/cdk/collections';
import { Directive, ElementRef, inject, Input, NgZone, OnDestroy } from '@angular/core';
import { BehaviorSubject, Subscription } from 'rxjs';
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
  private readonly observer = new IntersectionObserver((seen) => seen.at(-1)!.isIntersecting && this.grow(), {
    scrollMargin: AHEAD,
  });
  private slots?: Subscription;

  @Input() set pnMoreInView(source: VirtualScrollDataSource | undefined) {
    if (source === this.source) return;
    this.source = source;
    this.slots?.unsubscribe();
    this.slots = source?.connect({ viewChange: this.viewChange }).subscribe(() => this.lookAgain());
  }

  ngOnDestroy(): void {
    this.slots?.unsubscribe();
    this.observer.disconnect();
  }

  private grow(): void {
    if (!this.source || this.end >= this.source.cachedData.length) return;
    this.zone.run(() => {
      this.end += STEP;
      this.viewChange.next({ start: 0, end: this.end });
    });
    this.lookAgain();
  }

  /** Asked anew, the observer also tells of an end that has been in view since before the rows came. */
  private lookAgain(): void {
    this.observer.unobserve(this.host);
    this.observer.observe(this.host);
  }
}
