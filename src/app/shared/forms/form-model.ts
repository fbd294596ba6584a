import { Injectable } from '@angular/core';
import {
  AbstractControl,
  AbstractControlOptions,
  AsyncValidatorFn,
  FormBuilder,
  FormControl,
  FormControlOptions,
  FormGroup,
  ValidationErrors,
  ValidatorFn,
  Validators,
} from '@angular/forms';

export type NameMap<T> = { [Name in keyof T]-?: Name & string };

type OneOrMore<T> = T | T[] | null;

/**
 * Builds a screen's form from a plain record of its fields and reads it back as one.
 * A screen lists it among its own providers, so that each screen has its own form.
 */
@Injectable()
export class FormModel<T extends object = any> {
  form!: FormGroup;
  /** Every field's name under the same name, so that templates bind by the model's names instead of literal texts. */
  formModel!: NameMap<T>;

  constructor(private readonly builder: FormBuilder) {}

  newInstance<Other extends object = any>(): FormModel<Other> {
    return new FormModel<Other>(this.builder);
  }

  /** With `childGroups` the records directly inside the model become groups of their own. */
  createForm(model: T, options: AbstractControlOptions | null = null, childGroups = false): void {
    const fields = childGroups ? this.withChildGroups(model) : model;
    this.form = this.builder.group(fields as Record<string, unknown>, options);
    this.formModel = this.getChildFormModel(model);
  }

  /** The whole form, disabled fields too, its texts without blanks at the ends. */
  get value(): T {
    const value = this.form.getRawValue();
    for (const [name, entry] of Object.entries(value)) {
      if (typeof entry === 'string') value[name] = entry.trim();
    }
    return value;
  }

  set value(values: T) {
    this.form.setValue(values);
  }

  get valueWithoutTrim(): T {
    return this.form.getRawValue();
  }

  get isValid(): boolean {
    return this.form.valid;
  }

  formValue(form: FormGroup): any {
    return form.value;
  }

  patchValue(values: Partial<T>): void {
    this.form.patchValue(values);
  }

  reset(): void {
    this.form.reset();
  }

  markAllControlsAsTouched(): void {
    this.form.markAllAsTouched();
  }

  /** A field of a child group is named by its path, such as "address.cityId". */
  controls(name: string, group: FormGroup = this.form): AbstractControl {
    return group.controls[name] ?? group.get(name);
  }

  getControl(name: string, group?: FormGroup): FormControl {
    return this.controls(name, group) as FormControl;
  }

  getChildForm(name: string, group?: FormGroup): FormGroup {
    return this.controls(name, group) as FormGroup;
  }

  getChildFormModel<Child extends object>(child: Child): NameMap<Child> {
    return Object.fromEntries(Object.keys(child).map((name) => [name, name])) as NameMap<Child>;
  }

  /** The field's validity follows at its next change; `updateValidators` tells it at once. */
  setValidators(name: string, validators: OneOrMore<ValidatorFn>): void {
    this.controls(name).setValidators(validators);
  }

  updateValidators(name: string, validators: OneOrMore<ValidatorFn>): void {
    this.setValidators(name, validators);
    this.controls(name).updateValueAndValidity();
  }

  clearValidators(name: string): void {
    this.updateValidators(name, null);
  }

  setAsyncValidators(name: string, validators: OneOrMore<AsyncValidatorFn>): void {
    this.controls(name).setAsyncValidators(validators);
  }

  setFormValidators(validators: OneOrMore<ValidatorFn>): void {
    this.form.setValidators(validators);
  }

  setErrors(name: string, errors: ValidationErrors | null, group?: FormGroup): void {
    this.controls(name, group).setErrors(errors);
  }

  /** The field starts again as an empty text with these options, such as another moment of updating. */
  setControlOptions(name: string, options: FormControlOptions): void {
    this.form.setControl(name, new FormControl('', options));
  }

  isControlRequired(name: string): boolean {
    return this.controls(name).hasValidator(Validators.required);
  }

  setFormControlsRequiredClass(container: ParentNode = document): void {
    for (const label of container.querySelectorAll<HTMLLabelElement>('label[for]')) {
      if (label.htmlFor in this.form.controls && this.isControlRequired(label.htmlFor)) label.classList.add('required-field');
    }
  }

  private withChildGroups(model: T): object {
    return Object.fromEntries(
      Object.entries(model).map(([name, value]) => [name, isRecord(value) ? this.builder.group(value) : value]),
    );
  }
}

function isRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  return !(Array.isArray(value) || value instanceof Date || value instanceof AbstractControl);
}
