import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { BaseComponent } from '@app/core/base/base-component';

/** What the service found wrong with a form, above its fields. */
@Component({
  selector: 'pn-model-error',
  template: `
    @if (errors?.length) {
      <div role="alert" class="pn-notice validation-summary-errors">
        <ul [class.list-unstyled]="errors?.length === 1">
          @for (error of errors; track $index) {
            <li>{{ error }}</li>
          }
        </ul>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PnModelErrorComponent extends BaseComponent {
  @Input() errors?: readonly string[] | null;

  constructor() {
    super('PnModelErrorComponent');
  }
}
