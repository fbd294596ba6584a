import { ChangeDetectionStrategy, Component, ElementRef, EventEmitter, Input, OnChanges, Output, SimpleChanges, TemplateRef, ViewChild, booleanAttribute, inject } from '@angular/core';

/** One section of a long form. Its content is drawn where the surrounding `pn-layout-blocks` places it. */
@Component({
  selector: 'pn-child-block',
  template: `<ng-template><div class="block-item order-{{ order }}"><ng-content /></div></ng-template>`,
  host: { '[attr.hidden]': 'hidden || null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChildBlockComponent implements OnChanges {
  /** 1 or 2; without it the layout chooses the column. */
  @Input() col?: 1 | 2;
  /** The place inside the column, after blocks with a lower number. */
  @Input() order: string | number = '0';
  @Input({ transform: booleanAttribute }) hidden = false;
  @Output() readonly stateChanged = new EventEmitter<ChildBlockComponent>();

  @ViewChild(TemplateRef, { static: true }) readonly content!: TemplateRef<unknown>;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  get visible(): boolean {
    return !this.hidden && this.element.style.display !== 'none';
  }

  ngOnChanges({ hidden }: SimpleChanges): void {
    if (hidden && !hidden.firstChange) this.stateChanged.emit(this);
  }
}
