/*
 * Carries a value between a form control and Angular forms: setting `value` stores it and then
 * tells the registered callbacks, while `writeValue` brings in the form's own value.
 */
import { ChangeDetectorRef } from '@angular/core';
import { ControlValueAccessor } from '@angular/forms';

/** The base of form controls: the value's way between the control and its reactive form. */
export class BaseValueAccessor<T = any> implements ControlValueAccessor {
  innerValue!: T;
  readonly changed: ((value: T) => void)[] = [];
  readonly touched: (() => void)[] = [];

  constructor(protected readonly changeDetector?: ChangeDetectorRef) {}

  get value(): T {
    return this.innerValue;
  }

  set value(value: T) {
    this.innerValue = value;
    this.changed.forEach((callback) => callback(value));
  }

  /**
   * Calls no `changed` callback, or the form's own write would return to it as an edit. An OnPush
   * view wouldn't notice the plain assignment, so it is marked when a detector was given.
   */
  writeValue(value: T): void {
    this.innerValue = value;
    this.changeDetector?.markForCheck();
  }

  registerOnChange(callback: (value: T) => void): void {
    this.changed.push(callback);
  }

  registerOnTouched(callback: () => void): void {
    this.touched.push(callback);
  }

  touch(): void {
    this.touched.forEach((callback) => callback());
  }
}
