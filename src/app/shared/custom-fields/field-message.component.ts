import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** The message under a field that is more than one input of the form-field kit. */
@Component({
  selector: 'pn-field-message',
  imports: [TranslatePipe],
  template: `@if (key) {
    <div class="validation-error mt-1" role="alert">{{ key | translate }}</div>
  }`,
  styles: `
    :host {
      display: block;
      color: var(--bad);
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldMessageComponent {
  @Input({ required: true }) key = '';
}
