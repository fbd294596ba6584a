import { booleanAttribute, ChangeDetectorRef, Directive, DoCheck, inject, Input } from '@angular/core';
import { AbstractControl, FormControl, FormGroupDirective, NgControl, NgForm, ValidatorFn } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';

/** What ties a field control to its form: a form directive on its element, or the record that `custom-field` makes. */
export interface FieldBinding {
  readonly control: AbstractControl | null;
  readonly formDirective?: FormGroupDirective | NgForm | null;
}

/** The validation errors that have a message of their own. */
export const FieldValidationErrors: Readonly<Record<string, string>> = {
  required: 'required',
  pattern: 'pattern',
  minlength: 'minlength',
  email: 'email',
};
const OTHER_ERROR = 'notValid';

const empty = new FormControl();
let made = 0;
export const nextFieldName = () => `f-ctrl-${made++}`;

/**
 * The base of every control that `custom-field` creates by code, and of the page cards. A subclass shows
 * `label` and `value`, sets `value` when a person changes it, and shows `errors` while `invalid`.
 */
@Directive({ host: { class: 'd-block', '[class.invalid]': 'invalid' } })
export abstract class FieldControlBase<Value = any> extends BaseValueAccessor<Value> implements DoCheck {
  /** The control's name in its form and the id of its first input. */
  @Input('name') identifier = nextFieldName();
  @Input() label = '';
  @Input() options: any = [];
  @Input({ transform: booleanAttribute }) disabled = false;

  ngControl: FieldBinding | null = inject(NgControl, { self: true, optional: true }) as FieldBinding | null;
  /** The error whose message stands for a text that doesn't fit its pattern. */
  errorMsgPatternKey?: string;

  /** For the inputs inside: they show the field's state, not their own. */
  readonly errorState: ErrorStateMatcher = { isErrorState: () => this.invalid };
  protected readonly matcher = inject(ErrorStateMatcher);
  private drawn: readonly unknown[] = [];

  constructor() {
    super(inject(ChangeDetectorRef));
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
   * has changed. Whoever makes a control by code calls this in each round.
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

  /** Called with every value that is written into the field, for controls that show it in parts of their own. */
  setValue(_value: Value): void {}

  protected get validator(): ValidatorFn | null {
    return this.getAbstractControl()?.validator ?? null;
  }
}
