import { Directive, ViewChild } from '@angular/core';
import { NgForm } from '@angular/forms';
import { Subject } from 'rxjs';
import type { FieldOption } from '@app/shared/custom-fields/field-config';

/** What an editor changed. The fields of `value` are laid over the control's value, the others over the control. */
export interface ControlChange {
  alias?: string;
  options?: FieldOption[];
  value?: object;
}

/** For a required box: blanks alone are no text. */
export const NOT_BLANK = /\S/;

/**
 * The base of the editors of placed controls. The control host sets what is edited, takes over every change,
 * and saves only while the editor's form, which its template names `#form`, is valid.
 */
@Directive({ host: { class: 'd-block', '(input)': 'inputEvent()', '(compositionend)': 'inputEvent()' } })
export abstract class EditControlBase<Value = unknown> {
  controlType = 0;
  label = '';
  /** Copies of the control's options, in their order. */
  options: FieldOption[] = [];
  /** The control's own value, not a copy. */
  value!: Value;
  preventEditOptions = false;

  readonly output = new Subject<ControlChange>();
  /** Asks the host to save now. */
  readonly saveControl = new Subject<{ closeEditMode: boolean }>();
  @ViewChild('form', { static: true, read: NgForm }) readonly form!: NgForm;
  protected readonly notBlank = NOT_BLANK;

  get state(): ControlChange {
    return { alias: this.label };
  }

  /** Runs for whatever is typed in the editor; call it after a change that raises no input event. */
  inputEvent(): void {
    this.output.next(this.state);
  }
}
