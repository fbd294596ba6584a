import type { CdkVirtualScrollViewport, VirtualScrollStrategy } from '@angular/cdk/scrolling';
import { Injectable } from '@angular/core';
import { distinctUntilChanged, Subject } from 'rxjs';

/** The number of lines that are drawn above and below the visible ones, so that quick scrolling shows no gaps. */
const READY = 3;
/** In milliseconds. After a jump in the list, only the visible lines are drawn at first, and the others after this time. */
const READY_AFTER = 120;

/** Decides which records of a long list are drawn. All lines have the same height, and a line may hold several records. */
@Injectable()
export class LineScroll implements VirtualScrollStrategy {
  readonly lineHeight = 80;
  private readonly firstLine = new Subject<number>();
  readonly scrolledIndexChange = this.firstLine.pipe(distinctUntilChanged());
  private perLine = 1;
  /** The scroll position. It is remembered because reading it from the page during a change would force a second layout. */
  private offset = 0;
  private ready = READY;
  private untilReady?: ReturnType<typeof setTimeout>;
  private viewport?: CdkVirtualScrollViewport;

  setPerLine(count: number): void {
    if (count === this.perLine) return;
    this.perLine = count;
    this.onDataLengthChanged();
  }

  attach(viewport: CdkVirtualScrollViewport): void {
    this.viewport = viewport;
    this.onDataLengthChanged();
  }

  detach(): void {
    clearTimeout(this.untilReady);
    this.firstLine.complete();
    this.viewport = undefined;
  }

  onDataLengthChanged(): void {
    this.viewport?.setTotalContentSize(this.lines * this.lineHeight);
    this.chooseRange();
  }

  onContentScrolled(): void {
    this.offset = this.viewport?.measureScrollOffset() ?? 0;
    this.chooseRange();
  }

  scrollToIndex(line: number, behavior?: ScrollBehavior): void {
    const from = this.offset;
    this.offset = line * this.lineHeight;
    // When the list is already at this place, it is not scrolled, since each call forces a layout of the page.
    if (this.offset !== from) this.viewport?.scrollToOffset(this.offset, behavior);
    this.ready = 0;
    clearTimeout(this.untilReady);
    this.untilReady = setTimeout(() => {
      this.ready = READY;
      this.chooseRange();
    }, READY_AFTER);
  }

  onContentRendered(): void {}

  onRenderedOffsetChanged(): void {}

  private chooseRange(): void {
    const { viewport, offset, lines, lineHeight, perLine, ready } = this;
    if (!viewport) return;
    const inSight = viewport.getViewportSize() / lineHeight;
    // When the list has just become shorter, the remembered position may lie beyond its end.
    const top = Math.max(0, Math.min(offset / lineHeight, lines - inSight));
    const start = Math.max(0, Math.floor(top) - ready);
    const end = Math.min(lines, Math.ceil(top + inSight) + ready);
    viewport.setRenderedRange({ start: start * perLine, end: Math.min(end * perLine, viewport.getDataLength()) });
    viewport.setRenderedContentOffset(start * lineHeight);
    this.firstLine.next(Math.floor(top));
  }

  private get lines(): number {
    return Math.ceil((this.viewport?.getDataLength() ?? 0) / this.perLine);
  }
}
