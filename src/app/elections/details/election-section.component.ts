import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ColumnStripComponent } from '@app/shared/layout/column-strip.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';

/** The frame that nominees, candidates and the result share. Its content is the cards, a `pn-tabs-filter`, and for an empty list `[figures]` and `[empty]`. */
@Component({
  selector: 'pn-election-section',
  imports: [ColumnStripComponent, IconComponent, NoDataResultComponent, TranslatePipe],
  templateUrl: './election-section.component.html',
  styleUrl: './election-section.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElectionSectionComponent {
  @Input({ required: true }) titleKey = '';
  @Input({ required: true }) countKey = '';
  /** All entries, whatever the filter. */
  @Input({ required: true }) count = 0;
  /** Stands behind the count, after a slash. */
  @Input() outOf = 0;
  @Input({ required: true }) shownCount = 0;
  @Input({ required: true }) isDataLoaded = false;
  @Output() readonly download = new EventEmitter<void>();
}
