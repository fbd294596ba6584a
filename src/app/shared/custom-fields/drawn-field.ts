import { booleanAttribute, ChangeDetectorRef, Directive, inject, Input } from '@angular/core';
import type { AbstractControl, FormGroupDirective, NgForm } from '@angular/forms';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';

/** What ties a field control to its form: a form directive on its element, or the record that `custom-field` makes. */
export interface FieldBinding {
  readonly control: AbstractControl | null;
  readonly formDirective?: FormGroupDirective | NgForm | null;
}

let made = 0;
export const nextFieldName = () => `f-ctrl-${made++}`;

/** The base of what `custom-field` creates by code. What only shows something, such as a page's cards, needs no more of a form. */
@Directive({ host: { class: 'd-block' } })
export abstract class DrawnField<Value = any> extends BaseValueAccessor<Value> {
  /** The control's name in its form and the id of its first input. */
  @Input('name') identifier = nextFieldName();
  @Input() label = '';
  @Input() options: any = [];
  @Input({ transform: booleanAttribute }) disabled = false;

  ngControl: FieldBinding | null = null;

  constructor() {
    super(inject(ChangeDetectorRef));
  }

  /** Called with every value that is written into the field, for controls that show it in parts of their own. */
  setValue(_value: Value): void {}
}
