import { DOCUMENT, inject, Injectable, NgZone } from '@angular/core';
import { Observable } from 'rxjs';
import { hearFirst, lastPress } from '../layers/first-heard';
import { Layers } from '../layers/layers';
import { Globals } from '../state/globals';

/** So long must nobody have typed or tapped. */
const QUIET = 5000;
const BETWEEN_LOOKS = 1000;

/** Whether the cursor stands in a text that was begun: what opens now would take the next letters. */
export function isWriting({ activeElement: active }: Document): boolean {
  const text = (active as HTMLInputElement | null)?.value ?? active?.textContent;
  // What is typed into a frame, a card number for example, reaches no listener of this page.
  return !!active && (active.matches('iframe') || (!!text && active.matches(':read-write')));
}

/** Questions that nobody has asked for wait here, so that they interrupt nothing and come one at a time. */
@Injectable({ providedIn: 'root' })
export class FreeMoment {
  private readonly layers = inject(Layers);
  private readonly globals = inject(Globals);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private readonly waiting = new Set<string>();
  private lastSign = -Infinity;

  constructor() {
    // Whoever scrolls reads. With each key, a screen reader takes the cursor along, or the focus.
    const signs = ['wheel', 'pointerdown', 'selectionchange', 'focusin'];
    hearFirst(document, signs, () => (this.lastSign = performance.now()));
  }

  /**
   * Emits once, `delay` after now at the earliest, when the question may open. It never does for somebody who has
   * signed out meanwhile, nor twice for the same question.
   */
  for(question: string, delay: number): Observable<void> {
    return new Observable((moment) => {
      if (this.waiting.has(question)) return moment.complete();
      this.waiting.add(question);
      let timer: ReturnType<typeof setTimeout>;
      const look = () => {
        if (!this.globals.currentUserSettingsVm) return moment.complete();
        if (!this.isFree) return void (timer = setTimeout(look, BETWEEN_LOOKS));
        // The next question waits until this one has opened.
        this.lastSign = performance.now();
        this.zone.run(() => {
          moment.next();
          moment.complete();
        });
      };
      this.zone.runOutsideAngular(() => (timer = setTimeout(look, delay)));
      return () => {
        clearTimeout(timer);
        this.waiting.delete(question);
      };
    });
  }

  private get isFree(): boolean {
    return (
      this.layers.isPageFree &&
      !isWriting(this.document) &&
      this.document.visibilityState === 'visible' &&
      performance.now() - Math.max(this.lastSign, lastPress()) >= QUIET
    );
  }
}
