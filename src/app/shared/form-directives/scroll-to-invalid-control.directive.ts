import { afterNextRender, Directive, ElementRef, inject, Injector } from '@angular/core';

/** The marks of a field with an error: the kit's, those of the program's own controls, and the framework's. */
const FIELD = '.mat-form-field-invalid, .invalid, .ng-invalid:not(form, fieldset, [formGroupName], [formArrayName])';
const INPUT = ':is(input, textarea, button, [tabindex]):not([hidden], [tabindex="-1"], :disabled)';

/** A form that can't be sent yet leads to the first field that is in the way. */
@Directive({ selector: 'form[pnScrollToInvalidControl]', host: { '(submit)': 'focusFirstInvalid()' } })
export class ScrollToInvalidControlDirective {
  private readonly form = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected focusFirstInvalid(): void {
    // The fields show their errors with the next drawing.
    afterNextRender(
      () => {
        const field = this.form.querySelector<HTMLElement>(FIELD);
        // Of a field with several inputs, the one with the error counts.
        const wrong = field?.querySelector<HTMLElement>(FIELD) ?? field;
        const input = wrong?.matches(INPUT) ? wrong : (wrong?.querySelector<HTMLElement>(INPUT) ?? wrong);
        input?.scrollIntoView({ behavior: 'smooth', block: 'center' });
        input?.focus({ preventScroll: true });
      },
      { injector: this.injector },
    );
  }
}
