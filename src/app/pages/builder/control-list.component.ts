/*
 * Draws the shown controls of one list, each draggable and wrapped in its host component, and
 * passes what happens to them on to the parent. It doesn't alter the list: drops, moves, copies
 * and deletions leave as events, and the parent has to carry them out. Each dragged control
 * carries the list it came from, so that the receiver can take it out there.
 */
import { CdkDrag, CdkDragDrop, DragDropModule, DragStartDelay } from '@angular/cdk/drag-drop';
import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output, QueryList, ViewChildren } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isSectionItem } from './builder.manager';
import { BuilderControl, ControlList, shownControls } from './builder-records';
import { ControlHostComponent } from './control-host.component';
import type { Dragged } from './dragged';

/** The controls of one section, as a list to drop into. */
@Component({
  selector: 'pn-builder-controls',
  imports: [ControlHostComponent, DragDropModule, TranslatePipe],
  template: `
    <div
      class="controls"
      cdkDropList
      cdkDropListAutoScrollStep="10"
      [id]="listId"
      [cdkDropListData]="list"
      [cdkDropListConnectedTo]="connectedTo"
      [cdkDropListEnterPredicate]="takes"
      [attr.data-hint]="list.isDisabled ? '' : ('staticControls.dropHere' | translate)"
      (cdkDropListDropped)="$event.isPointerOverContainer && dropped.emit($event)"
    >
      @for (control of shown; track control) {
        <div
          class="placed"
          cdkDrag
          [cdkDragData]="{ kind: 'control', control, from: list }"
          [cdkDragDisabled]="!!list.isDisabled"
          [cdkDragStartDelay]="dragDelay"
        >
          <pn-com
            [control]="control"
            [disabled]="!!list.isDisabled"
            [withValidations]="withValidations"
            [allControls]="allControls"
            [isAllowAddControlCondition]="isAllowAddControlCondition"
            (saved)="saved.emit(control)"
            (deleteClick)="deleteClick.emit(control)"
            (duplicate)="duplicate.emit(control)"
            (moved)="moved.emit({ control, by: $event })"
          />
        </div>
      }
    </div>
  `,
  styleUrl: './control-list.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ControlListComponent {
  @Input({ required: true }) listId = '';
  @Input({ required: true }) list!: ControlList;
  /**
   * The ids of the other drop lists into which a control may be dragged from here.
   */
  @Input() connectedTo: string[] = [];
  @Input() dragDelay: DragStartDelay = 0;
  @Input() withValidations = false;
  @Input() allControls: BuilderControl[] = [];
  @Input() isAllowAddControlCondition = false;
  /**
   * Emitted only if the pointer was over the list on release. Its indexes count the drawn
   * controls, as the positions of `BuilderManager.placeControl` do: with A, a deleted B and C, a
   * new control dropped at 1 goes right before C, behind B.
   */
  @Output() readonly dropped = new EventEmitter<CdkDragDrop<ControlList, unknown, Dragged>>();
  @Output() readonly saved = new EventEmitter<BuilderControl>();
  @Output() readonly deleteClick = new EventEmitter<BuilderControl>();
  @Output() readonly duplicate = new EventEmitter<BuilderControl>();
  @Output() readonly moved = new EventEmitter<{ control: BuilderControl; by: -1 | 1 }>();
  @ViewChildren(ControlHostComponent) private readonly hosts?: QueryList<ControlHostComponent>;

  /**
   * A control without an open editor counts as valid, so only open forms can make this true.
   */
  get invalid(): boolean {
    return !!this.hosts?.some((host) => host.invalid);
  }

  /** The keyboard stays with a control that it moves. */
  holdOn(control: BuilderControl): void {
    // Hosts are matched by the identity of the record, by which the template also tracks them, so
    // a copy of the control would not be found. Nothing happens if the control isn't drawn here.
    this.hosts?.find((host) => host.control === control)?.handle?.nativeElement.focus();
  }

  /**
   * Computed at each check, so that changes made in place to the list's `controls` appear without
   * a new `list` input.
   */
  protected get shown(): BuilderControl[] {
    return shownControls(this.list);
  }

  /**
   * An arrow function, because the drop list calls it without this component as `this`. Sections
   * are refused in both forms, a placed one and the palette's section item, since a section can't
   * stand inside another.
   */
  protected readonly takes = ({ data }: CdkDrag<Dragged>): boolean =>
    !this.list.isDisabled && (data.kind === 'control' || (data.kind === 'item' && !isSectionItem(data.item)));
}
