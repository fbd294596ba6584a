/** At first only what is well in sight counts; once somebody scrolls or fills something in, also what comes next. */
const IN_SIGHT = '-32px';
const AHEAD = '600px';

/** Tells which elements are about to be looked at, each once. */
export class InSight {
  private readonly waiting = new Set<Element>();
  private observer = this.observerOf(IN_SIGHT);
  private isLookingAhead = false;

  constructor(private readonly reached: (elements: Element[]) => void) {
    // What scrolls is some element around, whose event doesn't bubble.
    addEventListener('scroll', this.lookAhead, { capture: true, passive: true });
  }

  watch(element: Element): void {
    this.waiting.add(element);
    this.observer.observe(element);
  }

  readonly lookAhead = (): void => {
    if (this.isLookingAhead) return;
    this.isLookingAhead = true;
    this.stop();
    this.observer = this.observerOf(AHEAD);
    for (const element of this.waiting) this.observer.observe(element);
  };

  stop(): void {
    removeEventListener('scroll', this.lookAhead, true);
    this.observer.disconnect();
  }

  private observerOf(scrollMargin: string): IntersectionObserver {
    return new IntersectionObserver((entries) => this.take(entries), { scrollMargin });
  }

  private take(entries: IntersectionObserverEntry[]): void {
    const elements = entries.filter(({ isIntersecting }) => isIntersecting).map(({ target }) => target);
    for (const element of elements) {
      this.waiting.delete(element);
      this.observer.unobserve(element);
    }
    if (elements.length) this.reached(elements);
  }
}
