import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { WindowWidth } from '@app/core/window/window-width';
import { IconComponent } from '../icon/icon.component';
import { IconReference } from '../icon/icon-drawing';

/** One view of a page's content. */
export interface SegmentOption {
  value: number;
  /** A translation key. */
  title: string;
  icon?: IconReference;
}

/** Switches between a few views of a page: a full-width bar on phones, a row of buttons on wider windows. */
@Component({
  selector: 'pn-segment',
  imports: [IconComponent, MatButtonToggleModule, TranslatePipe],
  templateUrl: './segment.component.html',
  styleUrl: './segment.component.scss',
  host: { '[class.seg-order]': 'isMobileView' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SegmentComponent {
  @Input() data: readonly SegmentOption[] = [];
  @Input() active = 1;
  /** Off: nothing shows on wide windows. */
  @Input() showDesktopToggle = true;
  @Output() readonly change = new EventEmitter<number>();
  private readonly width = inject(WindowWidth);

  get isMobileView(): boolean {
    return this.width.isNarrowFor('tabs');
  }

  segmentChanged(value: number): void {
    this.active = value;
    this.change.emit(value);
  }
}
