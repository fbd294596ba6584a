import { inject, Injectable, NgZone } from '@angular/core';
import type { AbstractControl, FormGroupDirective, NgForm } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { hearFirst } from '@app/core/layers/first-heard';

/**
 * Whoever leaves a field by pressing a button learns what is wrong with the field, or that nothing is any more, when the
 * button is released: a message that came or went between the two would move the button away, and the click would be lost.
 */
@Injectable({ providedIn: 'root' })
export class SteadyErrors extends ErrorStateMatcher {
  private readonly zone = inject(NgZone);
  private readonly shown = new WeakSet<object>();
  private isPressed = false;
  private isAnyHeld = false;
  private releasing?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    hearFirst(document, ['mousedown', 'click', 'mouseup', 'dragend'], ({ type }) => {
      clearTimeout(this.releasing);
      if (type === 'mousedown') this.isPressed = true;
      else if (type === 'click') this.release();
      // Without a click, as after a text was marked.
      else this.releasing = setTimeout(() => this.release());
    });
  }

  override isErrorState(control: AbstractControl | null, form: FormGroupDirective | NgForm | null): boolean {
    return this.mayShow(control, super.isErrorState(control, form));
  }

  /** For fields with a rule of their own, and for whatever else stands below one and would move the button. */
  mayShow(control: object | null, isWrong: boolean): boolean {
    if (!control) return false;
    if (this.isPressed && isWrong !== this.shown.has(control)) {
      this.isAnyHeld = true;
      return !isWrong;
    }
    if (isWrong) this.shown.add(control);
    else this.shown.delete(control);
    return isWrong;
  }

  private release(): void {
    this.isPressed = false;
    if (!this.isAnyHeld) return;
    this.isAnyHeld = false;
    this.zone.run(() => {});
  }
}
