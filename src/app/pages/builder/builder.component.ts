import {
  CDK_DRAG_CONFIG,
  CdkDrag,
  CdkDragDrop,
  CdkDropList,
  DragDropConfig,
  DragDropModule,
  DragStartDelay,
} from '@angular/cdk/drag-drop';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  forwardRef,
  inject,
  Injector,
  Input,
  OnChanges,
  Output,
  QueryList,
  SimpleChanges,
  ViewChildren,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { objectDeepCopy } from '@app/core/base/values';
import { NEAR, pressCount } from '@app/core/layers/press-count';
import { TranslateService } from '@app/core/translate/translate.service';
import { nextRender } from '@app/core/utilities/next-render';
import { WindowWidth } from '@app/core/window/window-width';
import { customFieldConfig } from '@app/shared/custom-fields/custom-field-config';
import { builderFieldToControlConfig } from '@app/shared/custom-fields/field-settings';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { MoveByKeysDirective, RowMove } from '@app/shared/directives/move-by-keys.directive';
import { mayLeaveTypedText } from '@app/shared/guards/typed-text';
import { askBeforeLoss } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { BuilderManager, isSectionItem } from './builder.manager';
import { BuilderService } from './builder.service';
import { BuilderControl, BuilderSection, ControlList, PaletteItem, shownControls, shownSections } from './builder-records';
import { staticControls, SURROUNDING_BUILDER, SurroundingBuilder } from './builder-tokens';
import { ControlListComponent } from './control-list.component';
import type { Dragged } from './dragged';
import { PaletteComponent } from './palette.component';

/** A finger that moves sooner scrolls the page. */
const TOUCH_DRAG_DELAY = 255;
/** A tablet is wide and still scrolled by finger. */
const WIDE_DRAG_DELAY = { touch: TOUCH_DRAG_DELAY, mouse: 0 };

/**
 * With a mouse, a hand that trembles presses a field of the palette, and doesn't drag it. A finger's drag has to begin with the first
 * movement that is heard, or the page scrolls with it.
 */
const dragConfig = (): DragDropConfig => (navigator.maxTouchPoints ? {} : { dragStartThreshold: NEAR });

/**
 * The drag-and-drop designer: a palette beside columns of sections of controls. It stores nothing: its host reads
 * `value` (records of the type `Value`) or listens to the outputs, and adapts it by providing a `BuilderService`.
 */
@Component({
  selector: 'pn-builder',
  imports: [
    ControlListComponent,
    DragDropModule,
    FormsModule,
    IconComponent,
    MoveByKeysDirective,
    PaletteComponent,
    TranslatePipe,
  ],
  templateUrl: './builder.component.html',
  styleUrl: './builder.component.scss',
  host: {
    '[class.narrow]': 'isNarrow',
    '[style.--palette-share]': 'layoutSize[0] + "fr"',
    '[style.--layout-share]': 'layoutSize[1] + "fr"',
    '[attr.title]': 'null',
  },
  providers: [
    { provide: CDK_DRAG_CONFIG, useFactory: dragConfig },
    { provide: customFieldConfig, useValue: { toInstance: builderFieldToControlConfig } },
    { provide: SURROUNDING_BUILDER, useExisting: forwardRef(() => BuilderComponent) },
  ],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BuilderComponent<Value = unknown> implements OnChanges, SurroundingBuilder {
  /** The widths of palette and layout, out of 12. */
  @Input() layoutSize: readonly [number, number] = [3, 9];
  @Input() colsNumber = 2;
  @Input() supportSections = true;
  /** The host's records for the palette's second tab. */
  @Input() additionalControls?: unknown[] | null;
  /** The host's records; a host gives these or `columnists`. */
  @Input() fields?: unknown[] | null;
  @Input() title = '';
  @Input() confirmWhenDelete = true;
  /** Controls offer the switches Mandatory and Hidden. */
  @Input() withValidations = false;
  /** Kinds of control that the palette leaves out. */
  @Input() excludeItems: readonly number[] = [];

  @Output() readonly save = new EventEmitter<BuilderControl>();
  /** A control was moved within its list, where it stood at `previousIndex`. */
  @Output() readonly reorder = new EventEmitter<{ item: BuilderControl; list: Value[]; previousIndex: number }>();
  @Output() readonly delete = new EventEmitter<BuilderControl>();
  @Output() readonly duplicate = new EventEmitter<BuilderControl>();
  /** The host tells here the id of each control that it has stored. */
  readonly afterSaveControl = new Subject<number>();

  private readonly hooks = inject(BuilderService);
  private readonly palette = inject(staticControls);
  private readonly translate = inject(TranslateService);
  private readonly dialogs = inject(DialogService);
  private readonly width = inject(WindowWidth);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  @ViewChildren(ControlListComponent) private readonly lists?: QueryList<ControlListComponent>;

  readonly manager = new BuilderManager(this.hooks);
  readonly model = this.manager.model;
  protected readonly pressCount = pressCount;
  protected readonly shownSections = shownSections;
  /** The level in sight slides in from the other side then. */
  protected hasGoneBack = false;

  @Input() set columnists(sections: BuilderSection[] | null | undefined) {
    this.manager.sections = sections ?? [];
  }

  get columnists(): BuilderSection[] {
    return this.manager.sections;
  }

  get value(): Value[] {
    return this.hooks.controlValueMap(this.manager.sections) as Value[];
  }

  /** The records of the opened page card's content. */
  get temporarySectionActiveValue(): Value[] {
    const { innermost } = this.manager;
    return innermost ? (this.hooks.controlValueMap([innermost]) as Value[]) : [];
  }

  /** An open editor holds something that can't be saved. */
  get invalid(): boolean {
    return !!this.lists?.some((list) => list.invalid);
  }

  protected get isNarrow(): boolean {
    return this.width.isNarrowFor('tabs');
  }

  protected get dragDelay(): DragStartDelay {
    return this.isNarrow ? TOUCH_DRAG_DELAY : WIDE_DRAG_DELAY;
  }

  protected get columnIds(): string[] {
    return this.model.layoutColumns.map((_, column) => `col-${column}`);
  }

  /** Columns come first: a section takes only what its column refuses. */
  protected get dropTargets(): string[] {
    const depth = this.manager.temporarySections.length;
    if (depth) return [this.levelId(depth - 1)];
    const sections = this.model.layoutColumns.flatMap((column, c) => shownSections(column).map((_, s) => this.sectionId(c, s)));
    return [...this.columnIds, ...sections];
  }

  ngOnChanges({ additionalControls, fields, columnists }: SimpleChanges): void {
    if (additionalControls || !this.model.controlsSections.length) this.setControlsSections();
    if (fields) this.manager.sections = this.hooks.fieldsBuilderMap(this.fields ?? []);
    if (additionalControls || fields || columnists) this.manager.updateLayoutColumns(this.colsNumber);
  }

  /** Adds without dragging. It waits for the current turn, so that a host may call it while its own view is drawn. */
  addCustomFieldToSection(item: PaletteItem, column = 0): void {
    void Promise.resolve().then(() => {
      this.manager.add(item, column);
      if (isSectionItem(item)) void this.nameLastSection();
    });
  }

  addTemporarySection(id: number, title: string, controls: BuilderControl[] = []): void {
    this.hasGoneBack = false;
    this.manager.temporarySections.push({ Id: id, Title: title, controls, IsDeleted: false });
    this.element.scrollIntoView({ block: 'start', behavior: 'smooth' });
  }

  /** What is typed in an open editor is stored when that closes, and a control that isn't stored stands only here. */
  mayLeave(place: Element, lists: readonly ControlList[] = [...this.manager.temporarySections, ...this.manager.sections]) {
    const isLost = lists.some(({ controls }) => controls.some(({ isUnsaved }) => isUnsaved));
    return isLost ? askBeforeLoss() : mayLeaveTypedText(place);
  }

  protected leaveLevel(level: Element): void {
    this.mayLeave(level, this.manager.temporarySections.slice(-1)).subscribe((leaves) => {
      if (!leaves) return;
      this.hasGoneBack = true;
      this.manager.temporarySections.pop();
    });
  }

  closeTemporarySections(): void {
    this.manager.temporarySections.length = 0;
  }

  /** In a builder of one section: the list that a control stands in, or stood in until it was deleted. */
  controlsBeside({ ParentPageCardId }: BuilderControl): BuilderControl[] {
    const { temporarySections, sections } = this.manager;
    const list = ParentPageCardId ? temporarySections.find(({ Id }) => Id === ParentPageCardId) : sections[0];
    return list?.controls ?? [];
  }

  protected sectionId(column: number, section: number): string {
    return `draggable-1-col-${column}-sec-${section}`;
  }

  protected levelId(level: number): string {
    return `draggable-${level + 2}`;
  }

  protected readonly isControlDisabled = (item: PaletteItem): boolean => this.manager.isControlDisabled(item);

  protected readonly columnTakes = ({ data }: CdkDrag<Dragged>, column: CdkDropList<BuilderSection[]>): boolean =>
    data.kind === 'section' || (data.kind === 'item' && isSectionItem(data.item)) || !this.manager.hasUsableSection(column.data);

  protected drop({ item, container, currentIndex, previousIndex }: CdkDragDrop<ControlList, unknown, Dragged>): void {
    const { data } = item;
    const list = container.data;
    if (data.kind === 'item') this.manager.placeControl(this.manager.newControl(data.item), list, currentIndex);
    if (data.kind !== 'control' || (data.from === list && currentIndex === previousIndex)) return;
    this.manager.placeControl(data.control, list, currentIndex, data.from);
    if (data.from === list) this.tellOrder(data.control, previousIndex);
  }

  /** By the arrow keys. At the end of its section it goes on to the next one. */
  protected async moveControl(control: BuilderControl, list: ControlList, by: -1 | 1): Promise<void> {
    const controls = shownControls(list);
    const at = controls.indexOf(control);
    if (controls[at + by]) {
      this.manager.placeControl(control, list, at + by, list);
      this.tellOrder(control, at);
    } else {
      const sections: ControlList[] = this.model.layoutColumns.flatMap(shownSections).filter((one) => !one.isDisabled);
      const next = sections[sections.indexOf(list) + by];
      if (!next || !sections.includes(list)) return;
      this.manager.placeControl(control, next, by > 0 ? 0 : Infinity, list);
    }
    await nextRender(this.injector);
    this.lists?.forEach((one) => one.holdOn(control));
  }

  /** By the arrow keys. At the end of its column it goes on to the next one. */
  protected async moveSection(
    { previousIndex, currentIndex }: RowMove,
    section: BuilderSection,
    column: BuilderSection[],
  ): Promise<void> {
    const { layoutColumns } = this.model;
    if (shownSections(column)[currentIndex]) return this.manager.placeSection(column, currentIndex, section, column);
    const next = layoutColumns[layoutColumns.indexOf(column) + currentIndex - previousIndex];
    if (!next) return;
    this.manager.placeSection(next, currentIndex < 0 ? Infinity : 0, section, column);
    await nextRender(this.injector);
    const grip = `${this.sectionId(layoutColumns.indexOf(next), shownSections(next).indexOf(section))}-grip`;
    this.element.querySelector<HTMLElement>(`#${grip}`)?.focus();
  }

  private tellOrder(item: BuilderControl, previousIndex: number): void {
    this.reorder.emit({ item, list: this.manager.innermost ? this.temporarySectionActiveValue : this.value, previousIndex });
  }

  protected columnDrop(event: CdkDragDrop<BuilderSection[], unknown, Dragged>): void {
    const { data } = event.item;
    const column = event.container.data;
    if (!event.isPointerOverContainer) return;
    if (data.kind === 'section') this.manager.placeSection(column, event.currentIndex, data.section, data.from);
    else if (data.kind === 'control') this.manager.placeInNewSection(data.control, column, data.from);
    else if (isSectionItem(data.item)) this.manager.placeSection(column, event.currentIndex);
    else this.manager.placeInNewSection(this.manager.newControl(data.item), column);
  }

  protected savedItem(control: BuilderControl): void {
    this.manager.updateColumnList();
    this.hooks.saveControl?.(control);
    this.save.emit(control);
  }

  protected deleteControl(control: BuilderControl, list: ControlList): void {
    this.askFirst(this.confirmWhenDelete, 'manageMemberFields.deleteFieldConfirmMsg', () => {
      this.manager.deleteControl(control, list);
      this.delete.emit(control);
    });
  }

  protected duplicateControl(control: BuilderControl, list: ControlList): void {
    this.duplicate.emit(this.manager.duplicateControl(control, list));
  }

  protected deleteSection(column: BuilderSection[], section: BuilderSection): void {
    this.askFirst(!!section.Id, 'manageMemberFields.deleteSectionConfirmMsg', () => this.manager.deleteSection(column, section));
  }

  /** A section that was added without dragging stands below the others, perhaps out of sight. */
  private async nameLastSection(): Promise<void> {
    await nextRender(this.injector);
    [...this.element.querySelectorAll<HTMLElement>('.column:first-child .section-header input')].at(-1)?.focus();
  }

  private askFirst(asks: boolean, msgKey: string, act: () => void): void {
    if (!asks) return act();
    this.dialogs.openDefaultConfirmMsg({ msgKey }, (confirmed) => confirmed && act());
  }

  private setControlsSections(): void {
    const general = this.palette
      .filter((item) => !this.excludeItems.includes(item.ControlType))
      .map((item) => ({ ...objectDeepCopy(item), alias: this.translate.instant(`staticControls.${item.alias}`) }));
    const extra = this.additionalControls ? this.hooks.additionalControlsMap(this.additionalControls) : [];
    this.model.controlsSections = extra.length
      ? [
          { header: this.translate.instant('forms.generalFields'), controls: general },
          { header: this.translate.instant('usersRoles.fields'), controls: extra },
        ]
      : [{ header: '', controls: general }];
  }
}
