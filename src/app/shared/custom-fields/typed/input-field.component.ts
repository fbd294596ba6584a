import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { FieldControlBase } from '../field-control-base';
import { typedFieldImports } from './typed-field';

@Component({
  selector: 'pn-input',
  imports: typedFieldImports,
  templateUrl: './input-field.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InputFieldComponent extends FieldControlBase<string | null | undefined> {
  @Input('type') inputType = 'text';
  /** The keyboard that a phone offers. */
  protected readonly inputMode: string = 'text';

  leave(): void {
    const trimmed = this.value?.trim();
    if (trimmed !== this.value) this.value = trimmed;
    this.touch();
  }
}
