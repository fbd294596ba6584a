import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { stateLabelKey } from './address-wording';

/** The label of the field for the state or province. */
@Component({
  selector: 'pn-address-state',
  imports: [TranslatePipe],
  template: `<label [attr.for]="labelKeyFor || null">{{ labelTextKey | translate }}</label>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddressStateLabelComponent {
  /** The id of the field. */
  @Input() labelKeyFor?: string;
  readonly labelTextKey = stateLabelKey();
}
