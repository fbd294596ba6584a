import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** What a list, a chart or a card shows when it has nothing to show. */
@Component({
  selector: 'no-data-result',
  imports: [IconComponent, TranslatePipe],
  template: `<pn-icon [icon]="['info-circle', 'l']" /><span>{{ messageKey || 'common.noDataMessage' | translate }}</span>`,
  styleUrl: './no-data-result.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoDataResultComponent {
  @Input() messageKey?: string;
}
