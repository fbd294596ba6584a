import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  OnChanges,
  Output,
  SimpleChanges,
  TemplateRef,
  ViewChild,
} from '@angular/core';

/** The height of a row of fields, in which room is kept for content that isn't drawn yet. */
const ROW = 5.5;

/**
 * One section of a long form. Its content is drawn where the surrounding `pn-layout-blocks` places it, and can
 * wait until somebody comes near: `<pn-child-block #work="block" rows="3">@if (work.isNear) { … }</pn-child-block>`.
 */
@Component({
  selector: 'pn-child-block',
  exportAs: 'block',
  template: `<ng-template>
    <div class="block-item order-{{ order }}" [style.min-height.rem]="isNear ? null : rowHeight * +rows!"><ng-content /></div>
  </ng-template>`,
  host: { '[attr.hidden]': 'hidden || null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChildBlockComponent implements OnChanges {
  /** 1 or 2; without it the layout chooses the column. */
  @Input() col?: 1 | 2;
  /** The place inside the column, after blocks with a lower number. */
  @Input() order: string | number = '0';
  @Input({ transform: booleanAttribute }) hidden = false;
  /** How many rows of fields content that can wait will have. */
  @Input() rows?: string | number;
  @Output() readonly stateChanged = new EventEmitter<ChildBlockComponent>();

  @ViewChild(TemplateRef, { static: true }) readonly content!: TemplateRef<unknown>;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly rowHeight = ROW;
  private isReached = false;

  get isNear(): boolean {
    return this.isReached || !this.rows;
  }

  draw(): void {
    this.isReached = true;
  }

  get visible(): boolean {
    return !this.hidden && this.element.style.display !== 'none';
  }

  ngOnChanges({ hidden }: SimpleChanges): void {
    if (hidden && !hidden.firstChange) this.stateChanged.emit(this);
  }
}
