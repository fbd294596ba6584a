import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** One of two texts, by a count. */
@Component({
  selector: 'pn-single-plural-text',
  imports: [TranslatePipe],
  template: `{{ ((count ?? 0) > 1 ? pluralKey : singleKey) | translate }}`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SinglePluralTextComponent {
  @Input() count?: number | null;
  @Input({ required: true }) singleKey!: string;
  @Input({ required: true }) pluralKey!: string;
}
