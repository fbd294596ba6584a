import {
  AfterViewInit,
  ChangeDetectorRef,
  Directive,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  NgZone,
  OnDestroy,
  Output,
} from '@angular/core';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';

/** A colour's mark with the gap after it, in pixels. */
const MARK = 20;

/** What the two palettes share: the closed row with its heading and as many colour marks as fit. */
@Directive()
export abstract class ColorPaletteBase<Value> extends BaseValueAccessor<Value> implements AfterViewInit, OnDestroy {
  /** A translation key, shown in front of the marks. */
  @Input() heading = '';
  @Output() readonly change = new EventEmitter<Value>();
  /** The menu is open. */
  show = false;
  /** Kept free for the "..." mark. */
  readonly ThreeDotsWidth = 25;
  protected fittingMarks = 0;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly observer = new ResizeObserver(() => this.zone.run(() => this.measure()));

  constructor() {
    super(inject(ChangeDetectorRef));
  }

  ngAfterViewInit(): void {
    this.observer.observe(this.host);
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }

  private measure(): void {
    const heading = this.host.querySelector<HTMLElement>('.heading')?.offsetWidth ?? 0;
    this.fittingMarks = Math.max(0, Math.floor((this.host.clientWidth - heading - this.ThreeDotsWidth) / MARK));
    this.changeDetector?.markForCheck();
  }
}
