import { ChangeDetectionStrategy, Component, Input, numberAttribute, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';

/** A list's export; on phones it is offered in the title bar. */
@Component({
  selector: 'pn-export-button',
  imports: [IconComponent, MobileActionDirective, TranslatePipe],
  template: `
    @let label = 'common.export' | translate;
    <button
      type="button"
      class="icon-button"
      mobileAction="export"
      [order]="order"
      [title]="label"
      [attr.aria-label]="label"
      (click)="export.emit()"
    >
      <pn-icon icon="arrow-alt-to-bottom" />
    </button>
  `,
  host: { style: 'display: contents' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ExportButtonComponent {
  /** Its place among the phone's actions. */
  @Input({ transform: numberAttribute }) order = 0;
  readonly export = output();
}
