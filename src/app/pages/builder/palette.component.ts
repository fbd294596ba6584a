import { DragDropModule, type DragStartDelay } from '@angular/cdk/drag-drop';
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { pressCount } from '@app/core/layers/press-count';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { PaletteItem, PaletteSection } from './builder-records';

/** What a builder can place: items to drag or press, and on narrow windows a menu to tap in. */
@Component({
  selector: 'pn-builder-palette',
  imports: [DragDropModule, IconComponent, MatMenuModule, MatTabsModule, NgTemplateOutlet, TranslatePipe],
  templateUrl: './palette.component.html',
  styleUrl: './palette.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PaletteComponent {
  @Input() sections: PaletteSection[] = [];
  @Input() asMenus = false;
  @Input() connectedTo: string[] = [];
  @Input() dragDelay: DragStartDelay = 0;
  @Input({ required: true }) isControlDisabled!: (item: PaletteItem) => boolean;
  @Output() readonly add = new EventEmitter<PaletteItem>();

  protected readonly pressCount = pressCount;
  protected readonly takesNothing = () => false;
}
