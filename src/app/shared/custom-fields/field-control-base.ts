import { Directive, DoCheck, inject } from '@angular/core';
import { AbstractControl, FormControl, FormGroupDirective, NgControl, NgForm, ValidatorFn } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { DrawnField, type FieldBinding } from './drawn-field';

export { type FieldBinding, nextFieldName } from './drawn-field';

/** The validation errors that have a message of their own. */
export const FieldValidationErrors: Readonly<Record<string, string>> = {
  required: 'required',
  pattern: 'pattern',
  minlength: 'minlength',
  email: 'email',
};
const OTHER_ERROR = 'notValid';

const empty = new FormControl();

/**
 * The base of every control that a person fills in. A subclass shows
 * `label` and `value`, sets `value` when a person changes it, and shows `errors` while `invalid`.
 */
@Directive({ host: { '[class.invalid]': 'invalid' } })
export abstract class FieldControlBase<Value = any> extends DrawnField<Value> implements DoCheck {
  override ngControl: FieldBinding | null = inject(NgControl, { self: true, optional: true }) as FieldBinding | null;
  /** The error whose message stands for a text that doesn't fit its pattern. */
  errorMsgPatternKey?: string;

  /** For the inputs inside: they show the field's state, not their own. */
  readonly errorState: ErrorStateMatcher = { isErrorState: () => this.invalid };
  protected readonly matcher = inject(ErrorStateMatcher);
  private drawn: readonly unknown[] = [];

  constructor() {
    super();
    if (this.ngControl) (this.ngControl as NgControl).valueAccessor = this;
  }

  get form(): FormGroupDirective | NgForm | null {
    return this.ngControl?.formDirective ?? null;
  }

  get required(): boolean {
    return !!this.validator?.(empty)?.['required'];
  }

  /** A person has been in the field or has tried to send the form, and the field can't stay as it is. */
  get invalid(): boolean {
    return this.matcher.isErrorState(this.getAbstractControl(), this.form as FormGroupDirective);
  }

  /** The translation key of the message to show; empty without an error. */
  get errors(): string {
    return this.controlErr(this.getAbstractControl());
  }

  /**
   * A long form has a hundred of these, and a key changes one: those that are `OnPush` are drawn again when what they show
   * has changed.
   */
  ngDoCheck(): void {
    const { value, label, options, disabled, validator, invalid, errors } = this;
    const shown = [value, label, options, disabled, validator, invalid, errors];
    if (shown.every((part, index) => part === this.drawn[index])) return;
    this.drawn = shown;
    this.changeDetector!.markForCheck();
  }

  getAbstractControl(): AbstractControl | null {
    return this.ngControl?.control ?? null;
  }

  controlErr(control: AbstractControl | null | undefined): string {
    const [error] = Object.keys(control?.errors ?? {});
    if (!error) return '';
    if (error === 'pattern' && this.errorMsgPatternKey) return `validationsMsg.${this.errorMsgPatternKey}`;
    return `validationsMsg.${FieldValidationErrors[error] ?? OTHER_ERROR}`;
  }

  protected get validator(): ValidatorFn | null {
    return this.getAbstractControl()?.validator ?? null;
  }
}
