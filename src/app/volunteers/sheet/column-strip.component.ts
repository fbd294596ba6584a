import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';

/** Columns side by side; when they don't fit, two buttons page through them. */
@Component({
  selector: 'pn-column-strip',
  imports: [IconComponent, TranslatePipe],
  template: `
    @let isTooWide = hasBefore() || hasAfter();
    <div
      #strip
      class="strip"
      role="group"
      [attr.aria-label]="label()"
      [attr.tabindex]="isTooWide ? 0 : null"
      (scroll)="measure()"
    >
      <ng-content />
    </div>
    @if (isTooWide) {
      <div class="d-flex justify-content-end">
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'volunteers.previousRoles' | translate"
          [disabled]="!hasBefore()"
          (click)="page(-1)"
        >
          <pn-icon class="flip-rtl" icon="chevron-circle-left" />
        </button>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'volunteers.nextRoles' | translate"
          [disabled]="!hasAfter()"
          (click)="page(1)"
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
  protected readonly hasBefore = signal(false);
  protected readonly hasAfter = signal(false);
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('strip');

  constructor() {
    const observer = new ResizeObserver(() => this.measure());
    afterNextRender(() => observer.observe(this.box().nativeElement));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  /** From right to left the distance counts below 0. */
  protected measure(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.box().nativeElement;
    this.hasBefore.set(Math.abs(scrollLeft) > 1);
    this.hasAfter.set(Math.abs(scrollLeft) + clientWidth < scrollWidth - 1);
  }

  protected page(step: 1 | -1): void {
    const strip = this.box().nativeElement;
    const column = strip.firstElementChild!.clientWidth;
    const distance = Math.max(Math.floor(strip.clientWidth / column), 1) * column;
    strip.scrollBy({ left: (getComputedStyle(strip).direction === 'rtl' ? -step : step) * distance, behavior: 'smooth' });
  }
}
