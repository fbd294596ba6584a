import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WidgetKitService } from '@app/core/services/widget-kit.service';
import { environment } from '@app/core/settings/environment';
import { IconComponent } from '../icon/icon.component';
import { ToolbarComponent } from '../toolbar/toolbar.component';

/** Which chart is saved, by its element's id or by the element itself, and under which name. */
export interface ChartExport {
  id?: string;
  element?: string | Element;
  fileName: string;
}

/** The bar over a chart, with the button that saves it as a file. */
@Component({
  selector: 'pn-chart-toolbar',
  imports: [IconComponent, ToolbarComponent, TranslatePipe],
  template: `<pn-toolbar [isVisible]="isVisible">
    <button
      type="button"
      [title]="'common.export' | translate"
      [attr.aria-label]="'common.export' | translate"
      (click)="export()"
    >
      <pn-icon icon="arrow-alt-to-bottom" />
    </button>
  </pn-toolbar>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChartToolbarComponent {
  @Input() options?: ChartExport | null;
  /** In the phone app the button shows only on large windows. */
  readonly isVisible = !environment.isNative;
  private readonly widgetKit = inject(WidgetKitService);

  export(): void {
    const { id, element, fileName = '' } = this.options ?? {};
    const target = id ? `#${id}` : element;
    if (target) void this.widgetKit.exportChart(target, fileName);
  }
}
