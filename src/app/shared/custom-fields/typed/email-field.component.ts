import { ChangeDetectionStrategy, Component, OnInit } from '@angular/core';
import { Validators } from '../../forms/validators';
import { InputFieldComponent } from './input-field.component';
import { typedFieldImports } from './typed-field';

@Component({
  selector: 'pn-email',
  imports: typedFieldImports,
  templateUrl: './input-field.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmailFieldComponent extends InputFieldComponent implements OnInit {
  override readonly errorMsgPatternKey = 'email';
  protected override readonly inputMode = 'email';

  ngOnInit(): void {
    const control = this.getAbstractControl();
    if (!control) return;
    control.setValidators([Validators.emailValidator, control.validator].filter((rule) => !!rule));
    control.updateValueAndValidity();
  }
}
