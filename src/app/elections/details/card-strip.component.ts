import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  Input,
  OnChanges,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';

/** Cards in columns of two that scroll sideways, with buttons while there are more than fit. */
@Component({
  selector: 'pn-card-strip',
  imports: [IconComponent, TranslatePipe],
  template: `<div #strip class="strip" (scroll)="measure()"><ng-content /></div>
    @if (!isAtStart() || !isAtEnd()) {
      <div class="d-flex justify-content-end gap-2 mt-2">
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'elections.previousCards' | translate"
          [disabled]="isAtStart()"
          (click)="scroll(-1)"
        >
          <pn-icon class="flip-rtl" icon="chevron-left" />
        </button>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'elections.nextCards' | translate"
          [disabled]="isAtEnd()"
          (click)="scroll(1)"
        >
          <pn-icon class="flip-rtl" icon="chevron-right" />
        </button>
      </div>
    }`,
  styleUrl: './card-strip.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardStripComponent implements OnChanges {
  /** The strip goes back to its beginning when it changes. */
  @Input({ required: true }) cardCount = 0;

  protected readonly isAtStart = signal(true);
  protected readonly isAtEnd = signal(true);
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private readonly injector = inject(Injector);

  constructor() {
    const sizes = new ResizeObserver(() => this.measure());
    afterNextRender(() => sizes.observe(this.strip().nativeElement));
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
  }

  ngOnChanges(): void {
    const startOver = () => {
      this.strip().nativeElement.scrollLeft = 0;
      this.measure();
    };
    afterNextRender(startOver, { injector: this.injector });
  }

  protected measure(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.strip().nativeElement;
    // From right to left the distance counts below zero.
    const passed = Math.abs(scrollLeft);
    this.isAtStart.set(passed < 1);
    this.isAtEnd.set(passed + clientWidth >= scrollWidth - 1);
  }

  protected scroll(pages: 1 | -1): void {
    const strip = this.strip().nativeElement;
    const forward = getComputedStyle(strip).direction === 'rtl' ? -1 : 1;
    strip.scrollBy({ left: pages * forward * strip.clientWidth * 0.75, behavior: 'smooth' });
  }
}
