import { ChangeDetectorRef, Directive, EventEmitter, inject, Input, Output } from '@angular/core';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';

/** A labelled switch that binds to a form and shows a plain mark while the form disables it. */
@Directive({ host: { '(focusout)': 'touch()' } })
export abstract class ToggleBase extends BaseValueAccessor<boolean> {
  @Input() label = '';
  @Output() readonly valueChange = new EventEmitter<boolean>();
  readonly model = { disabled: false };

  constructor() {
    super(inject(ChangeDetectorRef));
  }

  setDisabledState(isDisabled: boolean): void {
    this.model.disabled = isDisabled;
    this.changeDetector?.markForCheck();
  }

  turn(value: boolean): void {
    this.value = value;
    this.valueChange.emit(value);
  }
}
