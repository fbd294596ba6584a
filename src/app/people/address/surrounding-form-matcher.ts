import { inject, Injectable } from '@angular/core';
import { AbstractControl, ControlContainer, FormGroupDirective } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';

/** For a block with fields of its own inside a larger form: its errors show as soon as that form was sent. */
@Injectable()
export class SurroundingFormMatcher implements ErrorStateMatcher {
  private readonly usual = inject(ErrorStateMatcher, { skipSelf: true });
  private readonly form = inject(ControlContainer, { optional: true })?.formDirective ?? null;

  isErrorState(control: AbstractControl | null): boolean {
    return this.usual.isErrorState(control, this.form as FormGroupDirective | null);
  }
}
