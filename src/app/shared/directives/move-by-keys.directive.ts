import { CdkDrag, CdkDragDrop, CdkDropList } from '@angular/cdk/drag-drop';
import { afterNextRender, Directive, ElementRef, inject, Injector, output } from '@angular/core';
import { speak } from '@app/core/heard/spoken';

/** Where a row was and where it goes; at an end of its list that is one place beyond. */
export type RowMove = Pick<CdkDragDrop<unknown>, 'previousIndex' | 'currentIndex'>;

/** The grip by which a row is dragged: the arrow keys move it, too. */
@Directive({
  selector: 'button[pnMoveByKeys]',
  host: { '(keydown.arrowUp)': 'move($event, -1)', '(keydown.arrowDown)': 'move($event, 1)' },
})
export class MoveByKeysDirective {
  readonly pnMoveByKeys = output<RowMove>();
  private readonly row = inject(CdkDrag);
  private readonly list = inject(CdkDropList);
  private readonly grip = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected move(key: Event, by: -1 | 1): void {
    key.preventDefault();
    const rows = this.list.getSortedItems();
    const previousIndex = rows.indexOf(this.row);
    const currentIndex = previousIndex + by;
    this.pnMoveByKeys.emit({ previousIndex, currentIndex });
    if (rows[currentIndex]) speak(`${currentIndex + 1} / ${rows.length}`);
    // What is moved in the page loses the focus.
    afterNextRender(() => this.grip.focus(), { injector: this.injector });
  }
}
