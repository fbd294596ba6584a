import { Directive, forwardRef, Input } from '@angular/core';
import { AbstractControl, NG_VALIDATORS, ValidationErrors, Validator, Validators } from '@angular/forms';

/** Like `[pattern]`, which would also write the expression into an attribute that the browser reads by other rules. */
@Directive({
  selector: '[pnMatches][ngModel]',
  providers: [{ provide: NG_VALIDATORS, useExisting: forwardRef(() => MatchesDirective), multi: true }],
})
export class MatchesDirective implements Validator {
  private pattern = /(?:)/;
  private checkAgain?: () => void;

  @Input() set pnMatches(pattern: RegExp) {
    this.pattern = pattern;
    this.checkAgain?.();
  }

  validate(control: AbstractControl): ValidationErrors | null {
    return Validators.pattern(this.pattern)(control);
  }

  registerOnValidatorChange(checkAgain: () => void): void {
    this.checkAgain = checkAgain;
  }
}
