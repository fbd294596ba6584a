import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import type { IconReference } from '../icon/icon-drawing';

/**
 * What a list, a chart or a card shows when it has nothing to show; its content is what can be done about it.
 * Where it stands for a whole page's list, it takes the class `pn-card`. It is spoken, as the answer to a press or a search; one
 * part of a page among others says `role="none"`, since it would be the first thing heard there.
 */
@Component({
  selector: 'no-data-result',
  imports: [IconComponent, TranslatePipe],
  template: `<span class="sign"><pn-icon [icon]="icon" /></span><span>{{ messageKey || 'common.noDataMessage' | translate }}</span
    ><ng-content />`,
  styleUrl: './no-data-result.component.scss',
  host: { role: 'status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoDataResultComponent {
  @Input() messageKey?: string;
  @Input() icon: IconReference = ['info-circle', 'l'];
}
