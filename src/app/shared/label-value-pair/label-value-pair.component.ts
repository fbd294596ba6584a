import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A label and, as its content, the value that belongs to it. */
@Component({
  selector: 'pn-label-value-pair',
  imports: [TranslatePipe],
  template: `@if (label && !isMobileHeader) {
      <span
        class="label"
        [class]="labelCssClass"
        [innerHTML]="hideSeparator ? label : label + ('common.colon' | translate)"
      ></span>
    }
    <span class="value" [class]="valueCssClass"><ng-content /></span>`,
  styleUrl: './label-value-pair.component.scss',
  host: { '[class.column]': 'valueOnNewLine', '[class.pn-mobile-header]': 'isMobileHeader' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LabelValuePairComponent {
  /** May hold markup, which is cleaned before it shows. */
  @Input() label = '';
  @Input() hideSeparator = false;
  @Input() valueOnNewLine = false;
  @Input() labelCssClass = '';
  @Input() valueCssClass = '';
  /** On narrow screens the value alone is the row's heading. */
  @Input() isMobileHeader = false;
}
