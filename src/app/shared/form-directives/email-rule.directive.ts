import { Directive } from '@angular/core';
import { NG_VALIDATORS } from '@angular/forms';
import { Validators } from '../forms/validators';

/** The shared rule for an e-mail address, in forms that are written in a template. The browser can't read it as a `pattern`. */
@Directive({
  selector: 'input[ngModel][pnEmailRule]',
  providers: [{ provide: NG_VALIDATORS, useValue: Validators.emailValidator, multi: true }],
})
export class EmailRuleDirective {}
