import { Directive, inject, Input } from '@angular/core';
import { NgControl } from '@angular/forms';

/** Closes one field of a reactive form to changes, or opens it again. */
@Directive({ selector: '[disableControl]' })
export class DisableControlDirective {
  private readonly binding = inject(NgControl, { self: true, optional: true });

  @Input() set disableControl(isDisabled: boolean) {
    if (this.binding?.control) this.apply(isDisabled);
    // The element may get its field of the form only after this value.
    else void Promise.resolve().then(() => this.apply(isDisabled));
  }

  private apply(isDisabled: boolean): void {
    const control = this.binding?.control;
    if (isDisabled) control?.disable({ emitEvent: false });
    else control?.enable({ emitEvent: false });
  }
}
