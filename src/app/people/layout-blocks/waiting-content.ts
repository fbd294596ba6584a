import type { NgZone } from '@angular/core';
import { whenIdle } from '@app/core/utilities/when-idle';
import type { ChildBlockComponent } from './child-block.component';

/** Content is in sight when more of its place shows than the upper part of a field. */
const IN_SIGHT = '-80px';

/** Milliseconds from what is in sight until the rest is drawn though nobody has moved: a search in the page and a screen reader look for it too. */
const PATIENCE = 2000;

/** Somebody moves on. The cursor alone says nothing: a dialog places it by itself as it opens. */
const MOVES = ['scroll', 'pointerdown', 'keydown', 'input'];

/**
 * Blocks that are drawn when they come into sight. The rest follows block by block in idle moments, at the latest
 * when somebody scrolls or fills something in.
 */
export class WaitingContent {
  private readonly waiting = new Map<Element, ChildBlockComponent>();
  private readonly observer = new IntersectionObserver((entries) => this.cameInSight(entries), { scrollMargin: IN_SIGHT });
  private patience?: ReturnType<typeof setTimeout>;
  private isMoving = false;

  constructor(private readonly zone: NgZone) {
    // What scrolls is some element around, whose event doesn't bubble.
    for (const move of MOVES) addEventListener(move, this.moved, { capture: true, passive: true });
  }

  add(place: Element, block: ChildBlockComponent): void {
    this.waiting.set(place, block);
    this.observer.observe(place);
    if (this.isMoving) this.drawNext();
  }

  private readonly moved = (): void => {
    if (this.isMoving) return;
    this.isMoving = true;
    this.listenNoMore();
    this.drawNext();
  };

  stop(): void {
    this.listenNoMore();
    this.observer.disconnect();
    this.waiting.clear();
  }

  private listenNoMore(): void {
    clearTimeout(this.patience);
    for (const move of MOVES) removeEventListener(move, this.moved, true);
  }

  private drawNext(): void {
    this.zone.runOutsideAngular(() =>
      whenIdle(() => {
        const [place] = this.waiting.keys();
        if (!place) return;
        this.draw([place]);
        this.drawNext();
      }),
    );
  }

  private cameInSight(entries: IntersectionObserverEntry[]): void {
    const places = entries.filter(({ isIntersecting }) => isIntersecting).map(({ target }) => target);
    if (places.length) this.draw(places);
    this.patience ??= setTimeout(this.moved, PATIENCE);
  }

  private draw(places: Element[]): void {
    this.zone.run(() => {
      for (const place of places) {
        this.waiting.get(place)?.draw();
        this.waiting.delete(place);
        this.observer.unobserve(place);
      }
    });
  }
}
