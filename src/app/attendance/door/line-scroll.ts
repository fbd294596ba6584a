import type { CdkVirtualScrollViewport, VirtualScrollStrategy } from '@angular/cdk/scrolling';
import { Injectable } from '@angular/core';
import { distinctUntilChanged, Subject } from 'rxjs';

/** Lines that are held ready above and below those in sight, for a quick finger. */
const READY = 3;
/** After a jump, as to the people whom a letter finds, those in sight are drawn first. */
const READY_AFTER = 120;

/** Says which records of a long list are drawn. All lines are equally high, and one may hold several records. */
@Injectable()
export class LineScroll implements VirtualScrollStrategy {
  readonly lineHeight = 80;
  private readonly firstLine = new Subject<number>();
  readonly scrolledIndexChange = this.firstLine.pipe(distinctUntilChanged());
  private perLine = 1;
  /** How far the list is scrolled, remembered: asking for it in the middle of a change would have the page laid out twice. */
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
    // Scrolling has the page laid out first, also when the list is there already.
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
    // A list that has just become shorter is still scrolled to where it ended.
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
