import { Directive, EventEmitter, inject, Input, Output } from '@angular/core';
import { AbstractControl, ControlContainer, FormControl, FormGroupDirective } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { SteadyErrors } from '../forms/steady-errors';

/**
 * The base of the controls that a screen binds by a field's name in its form (`controlName`), by a value
 * of its own (`pnModel`), or both. Values set by the screen are only shown; what a person chooses goes
 * to the form and out by `pnModelChange` and `valueChange`.
 */
@Directive({ host: { class: 'd-block', '[attr.id]': 'null' } })
export abstract class CustomBaseControl<Value = any> {
  @Input() controlName?: string;
  /** The id of the text box, for the page's label; the field's name unless given. */
  @Input() id?: string;
  /** The message of the larger field that the control belongs to; empty while there is no error. */
  @Input() errorKey?: string;
  @Output() readonly pnModelChange = new EventEmitter<Value | null>();
  @Output() readonly valueChange = new EventEmitter<Value | null>();

  readonly form = (inject(ControlContainer, { optional: true, host: true })?.formDirective ?? null) as FormGroupDirective | null;
  /** What stands in the text box, whether it can be used, and whether it is drawn as wrong. */
  readonly box = new FormControl<string | null>('');
  readonly errorState: ErrorStateMatcher = { isErrorState: () => this.messageKey !== null };
  /** A block inside a larger form has its own, which heeds that form. */
  private readonly matcher = inject(ErrorStateMatcher);
  private readonly steady = inject(SteadyErrors);

  @Input() set disabled(isDisabled: boolean | null | undefined) {
    if (isDisabled === true) this.box.disable();
    if (isDisabled === false) this.box.enable();
  }
  get disabled(): boolean {
    return this.box.disabled;
  }

  /** The form's control of that name. */
  get control(): AbstractControl | null {
    return (this.controlName && this.form?.control.controls[this.controlName]) || null;
  }

  /** What is said below the box; null while nothing is wrong. What was typed into a box that is disabled now isn't used. */
  get messageKey(): string | null {
    return this.steady.hold(this, (!this.disabled && this.problemKey) || this.wrongKey);
  }

  /** Only a missing value has a message here; a screen that adds other rules says what they ask for. */
  private get wrongKey(): string | null {
    if (this.errorKey !== undefined) return this.errorKey || null;
    if (!this.matcher.isErrorState(this.control, this.form)) return null;
    return this.control!.hasError('required') ? this.requiredKey : '';
  }

  /** Why what was typed can't be taken. */
  protected get problemKey(): string {
    return '';
  }

  protected get requiredKey(): string {
    return 'validationsMsg.required';
  }

  get boxId(): string {
    return this.id ?? this.controlName ?? '';
  }

  /** A zero counts as no value in a form, so that a required field asks for one. */
  protected updateFormControl(value: unknown): void {
    if (!this.controlName || !this.form) return;
    const written = readsAsZero(value) ? null : value;
    this.form.control.patchValue({ [this.controlName]: written });
    if (written !== null) this.control?.markAsTouched();
  }
}

function readsAsZero(value: unknown): boolean {
  return value === undefined || (!(value instanceof Date) && Number(value) === 0);
}
