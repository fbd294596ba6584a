import { AfterViewInit, Directive, ElementRef, Input, OnDestroy, inject } from '@angular/core';
import { FreeHeightService } from './free-height.service';

/** The element fills the height that is left below its top. */
@Directive({ selector: '[contentHeight]' })
export class ContentHeightDirective implements AfterViewInit, OnDestroy {
  /** Which of the two the free height becomes; the greatest height lets a short list stay short. */
  @Input() props: { height?: boolean; max?: boolean } = { height: true };
  /** Stay inside this element instead of the page's or dialog's content. */
  @Input() container?: HTMLElement | null;
  /** An element below that must stay visible too. */
  @Input() subtract?: HTMLElement | null;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly freeHeight = inject(FreeHeightService);
  private stop?: () => void;

  ngAfterViewInit(): void {
    this.stop = this.freeHeight.watch(this.element, ({ top, bottom }) => this.fill(Math.max(0, bottom - top)), {
      within: this.container,
      below: this.subtract,
    });
  }

  ngOnDestroy(): void {
    this.stop?.();
  }

  private fill(pixels: number): void {
    if (this.props.height) this.element.style.height = `${pixels}px`;
    if (this.props.max) this.element.style.maxHeight = `${pixels}px`;
  }
}
