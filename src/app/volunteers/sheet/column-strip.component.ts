import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SidewaysDirective } from '@app/shared/layout/sideways.directive';

/** Columns side by side; when they don't fit, two buttons page through them. */
@Component({
  selector: 'pn-column-strip',
  imports: [IconComponent, SidewaysDirective, TranslatePipe],
  template: `
    @let isTooWide = strip.hasBefore() || strip.hasAfter();
    <div
      pnSideways
      #strip="pnSideways"
      class="strip"
      role="group"
      [attr.aria-label]="label()"
      [attr.tabindex]="isTooWide ? 0 : null"
    >
      <ng-content />
    </div>
    @if (isTooWide) {
      <div class="d-flex justify-content-end">
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'volunteers.previousRoles' | translate"
          [disabled]="!strip.hasBefore()"
          (click)="strip.page(-1)"
        >
          <pn-icon class="flip-rtl" icon="chevron-circle-left" />
        </button>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'volunteers.nextRoles' | translate"
          [disabled]="!strip.hasAfter()"
          (click)="strip.page(1)"
        >
          <pn-icon class="flip-rtl" icon="chevron-circle-right" />
        </button>
      </div>
    }
  `,
  styles: `
    .strip {
      display: grid;
      grid-auto-columns: 220px;
      grid-auto-flow: column;
      overflow-x: auto;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
  `,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ColumnStripComponent {
  readonly label = input.required<string>();
}
