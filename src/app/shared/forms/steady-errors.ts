import { DOCUMENT, inject, Injectable, NgZone } from '@angular/core';
import type { AbstractControl, FormGroupDirective, NgForm } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';

/**
 * Whoever leaves a field by pressing a button learns what is wrong with the field, or that nothing is any more, when the
 * button is released: a message that came or went between the two would move the button away, and the click would be lost.
 */
@Injectable({ providedIn: 'root' })
export class SteadyErrors extends ErrorStateMatcher {
  private readonly zone = inject(NgZone);
  private readonly shown = new WeakSet<AbstractControl>();
  private isPressed = false;
  private isAnyHeld = false;
  private releasing?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    const page = inject(DOCUMENT);
    this.zone.runOutsideAngular(() => {
      page.addEventListener('mousedown', () => this.press(), { capture: true });
      page.addEventListener('click', () => this.release(), { capture: true });
      // Without a click, as after a text was marked.
      for (const end of ['mouseup', 'dragend']) {
        page.addEventListener(end, () => (this.releasing = setTimeout(() => this.release())), { capture: true });
      }
    });
  }

  override isErrorState(control: AbstractControl | null, form: FormGroupDirective | NgForm | null): boolean {
    return this.mayShow(control, super.isErrorState(control, form));
  }

  /** For fields with a rule of their own. */
  mayShow(control: AbstractControl | null, isWrong: boolean): boolean {
    if (!control) return false;
    if (this.isPressed && isWrong !== this.shown.has(control)) {
      this.isAnyHeld = true;
      return !isWrong;
    }
    if (isWrong) this.shown.add(control);
    else this.shown.delete(control);
    return isWrong;
  }

  private press(): void {
    clearTimeout(this.releasing);
    this.isPressed = true;
  }

  private release(): void {
    clearTimeout(this.releasing);
    this.isPressed = false;
    if (!this.isAnyHeld) return;
    this.isAnyHeld = false;
    this.zone.run(() => {});
  }
}
