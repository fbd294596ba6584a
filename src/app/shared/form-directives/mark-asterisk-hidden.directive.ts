import { Directive, inject } from '@angular/core';
import { MatFormField } from '@angular/material/form-field';

/** The field is required, but its label doesn't say so: everybody knows that signing in needs a name and a password. */
@Directive({ selector: '[pnMarkAsteriskHidden]' })
export class MarkAsteriskHiddenDirective {
  constructor() {
    const field = inject(MatFormField, { optional: true });
    if (field) field.hideRequiredMarker = true;
  }
}
