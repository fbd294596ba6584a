import { afterRenderEffect, ChangeDetectionStrategy, Component, input, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import { SidewaysDirective } from './sideways.directive';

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
      [style.--rows]="rows()"
      [attr.role]="label() ? 'group' : null"
      [attr.aria-label]="label()"
      [attr.tabindex]="label() && isTooWide ? 0 : null"
    >
      <ng-content />
    </div>
    @if (isTooWide) {
      <div class="d-flex justify-content-end gap-2 mt-2">
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="previousKey() | translate"
          [disabled]="!strip.hasBefore()"
          (click)="strip.page(-1)"
        >
          <pn-icon class="flip-rtl" icon="chevron-left" />
        </button>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="nextKey() | translate"
          [disabled]="!strip.hasAfter()"
          (click)="strip.page(1)"
        >
          <pn-icon class="flip-rtl" icon="chevron-right" />
        </button>
      </div>
    }
  `,
  styles: `
    .strip {
      display: grid;
      grid-auto-columns: 220px;
      grid-auto-flow: column;
      grid-template-rows: repeat(var(--rows), auto);
      overflow-x: auto;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }

    .icon-button {
      border: 1px solid var(--line);
      border-radius: var(--corner-full);
      background-color: var(--surface);
    }

    // On paper nobody scrolls.
    @media print {
      .strip {
        grid-auto-flow: row;
        grid-template: none / repeat(auto-fill, minmax(200px, 1fr));
        overflow: visible;
      }

      .icon-button {
        display: none;
      }
    }
  `,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ColumnStripComponent {
  readonly previousKey = input.required<string>();
  readonly nextKey = input.required<string>();
  readonly rows = input(1);
  /** The strip goes back to its beginning when it changes. */
  readonly count = input<number>();
  /** What a screen reader calls the strip. Columns without buttons or links need it: the keyboard then scrolls the strip itself. */
  readonly label = input<string>();

  private readonly strip = viewChild.required(SidewaysDirective);

  constructor() {
    afterRenderEffect(() => {
      this.count();
      this.strip().toStart();
    });
  }
}
