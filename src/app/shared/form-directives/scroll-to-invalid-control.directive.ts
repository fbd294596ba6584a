import { Directive, ElementRef, inject } from '@angular/core';

/** A form that can't be sent yet leads to the first field that is in the way. */
@Directive({ selector: 'form[pnScrollToInvalidControl]', host: { '(submit)': 'lead()' } })
export class ScrollToInvalidControlDirective {
  private readonly form = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected lead(): void {
    // The message under the field comes with the next drawing.
    setTimeout(() => {
      const control = this.form.querySelector<HTMLElement>('.ng-invalid:not(form, fieldset, mat-form-field, [formGroupName], [formArrayName])');
      control?.scrollIntoView({ behavior: 'smooth', block: 'center' });
      control?.focus({ preventScroll: true });
    });
  }
}
