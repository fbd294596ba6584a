import { AfterViewInit, Directive, ElementRef, inject, Input, OnChanges, OnDestroy, signal } from '@angular/core';
import { FreeHeightService } from './free-height.service';

/** The element fills the height that is left below its top. */
@Directive({
  selector: '[contentHeight]',
  exportAs: 'contentHeight',
  host: {
    '[style.height.px]': 'props.height ? maxHeight : undefined',
    '[style.max-height.px]': 'props.max ? maxHeight : undefined',
  },
})
export class ContentHeightDirective implements OnChanges, AfterViewInit, OnDestroy {
  /** Which of the two the free height becomes; the greatest height lets a short list stay short. With neither it is only measured. */
  @Input() props: { height?: boolean; max?: boolean } = { height: true };
  /** Stay inside this element instead of the page's or dialog's content. */
  @Input() container?: HTMLElement | null;
  /** An element below that must stay visible too. */
  @Input() subtract?: HTMLElement | null;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly freeHeight = inject(FreeHeightService);
  private readonly measured = signal<number | undefined>(undefined);
  private stop?: () => void;

  /** The free height in pixels, once it has been measured. */
  get maxHeight(): number | undefined {
    return this.measured();
  }

  /** The elements to measure by may come after this one. */
  ngOnChanges(): void {
    if (this.stop) this.watch();
  }

  ngAfterViewInit(): void {
    this.watch();
  }

  ngOnDestroy(): void {
    this.stop?.();
  }

  private watch(): void {
    this.stop?.();
    this.stop = this.freeHeight.watch(this.element, ({ top, bottom }) => this.measured.set(Math.max(0, bottom - top)), {
      within: this.container,
      below: this.subtract,
    });
  }
}
