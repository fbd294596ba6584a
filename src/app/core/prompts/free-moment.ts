import { DOCUMENT, inject, Injectable, NgZone } from '@angular/core';
import { Observable } from 'rxjs';
import { Layers } from '../layers/layers';
import { Globals } from '../state/globals';

/** So long must nobody have typed or tapped. */
const QUIET = 5000;
const BETWEEN_LOOKS = 1000;
const ACTIONS = ['keydown', 'input', 'pointerdown', 'wheel', 'touchmove'] as const;

/** Questions that nobody has asked for wait here, so that they interrupt nothing and come one at a time. */
@Injectable({ providedIn: 'root' })
export class FreeMoment {
  private readonly layers = inject(Layers);
  private readonly globals = inject(Globals);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private readonly waiting = new Set<string>();
  private lastAction = -Infinity;

  constructor() {
    const note = () => (this.lastAction = performance.now());
    this.zone.runOutsideAngular(() =>
      ACTIONS.forEach((action) => this.document.addEventListener(action, note, { capture: true, passive: true })),
    );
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
        this.lastAction = performance.now();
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
    const { activeElement, visibilityState } = this.document;
    const isWriting = !!(activeElement as HTMLInputElement | null)?.value && activeElement!.matches(':read-write');
    return !this.layers.top && !isWriting && visibilityState === 'visible' && performance.now() - this.lastAction >= QUIET;
  }
}
