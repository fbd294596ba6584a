/*
 * Lists error texts in an alert box, and draws nothing for null, undefined or an empty list. A
 * single error is shown without a bullet.
 */
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';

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
export class PnModelErrorComponent {
  /**
   * Rows are tracked by index, so the same text may occur twice.
   */
  @Input() errors?: readonly string[] | null;
}
