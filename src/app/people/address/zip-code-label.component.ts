import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberFields } from '@app/core/constants/fields';
import { addressWording, memberFieldLabelKey } from './address-wording';

/** The words for the zip or postal code, for a field's label. */
@Component({
  selector: 'pn-zip-code',
  imports: [TranslatePipe],
  template: `{{ textKey | translate }}`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ZipCodeLabelComponent {
  readonly textKey = memberFieldLabelKey(MemberFields.ZipCode, addressWording());
}
