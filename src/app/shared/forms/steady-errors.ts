import { inject, Injectable, NgZone, signal } from '@angular/core';
import type { AbstractControl, FormGroupDirective, NgForm } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { hearFirst } from '@app/core/layers/first-heard';

/**
 * While the mouse is pressed, what stands below a field stays as it is: a message that came or went then would move the button
 * that is being pressed away, and the click would be lost.
 */
@Injectable({ providedIn: 'root' })
export class SteadyErrors extends ErrorStateMatcher {
  private readonly zone = inject(NgZone);
  private readonly shown = new WeakMap<object, unknown>();
  /** Who reads it while being drawn is drawn again, also where a part of the page is only checked when its inputs change. */
  private readonly releases = signal(0);
  private isPressed = false;
  private isAnyHeld = false;

  constructor() {
    super();
    // A press that marks a text or opens a context menu has no click, and one that ends over a frame isn't heard: the next key is.
    hearFirst(document, ['mousedown', 'mouseup', 'dragend', 'contextmenu', 'keydown'], ({ type }) => {
      this.isPressed = type === 'mousedown';
      if (this.isPressed || !this.isAnyHeld) return;
      this.isAnyHeld = false;
      setTimeout(() => this.zone.run(() => this.releases.update((count) => count + 1)));
    });
  }

  override isErrorState(control: AbstractControl | null, form: FormGroupDirective | NgForm | null): boolean {
    return this.mayShow(control, super.isErrorState(control, form));
  }

  /** For fields with a rule of their own, and for whatever else stands below one. */
  mayShow(field: object | null, isWanted: boolean): boolean {
    return !!field && !!this.hold(field, isWanted);
  }

  /** What belongs below a field, or during a press what stood there before. */
  hold<Shown>(field: object, now: Shown): Shown | null {
    if (!this.isPressed) this.shown.set(field, now);
    const shown = (this.shown.get(field) ?? null) as Shown | null;
    if (shown === now) return shown;
    this.isAnyHeld = true;
    this.releases();
    return shown;
  }
}
