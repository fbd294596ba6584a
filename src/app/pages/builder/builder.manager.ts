import { objectDeepCopy } from '@app/core/base/values';
import { ControlType, SectionType } from '@app/core/enums/enums';
import type { BuilderService } from './builder.service';
import {
  BuilderControl,
  BuilderSection,
  ControlList,
  PaletteItem,
  PaletteSection,
  shownControls,
  shownSections,
  TemporarySection,
} from './builder-records';
import { clearLostCondition } from './lost-conditions';

export interface BuilderModel {
  /** The sections of each column, in their order. */
  layoutColumns: BuilderSection[][];
  /** The palette's tabs. */
  controlsSections: PaletteSection[];
  /** What display conditions may refer to. */
  usedControls: BuilderControl[];
  isAllowAddControlCondition: boolean;
}

export const isSectionItem = (item: PaletteItem): boolean => item.ControlType === ControlType.section;
const isUsable = (section: BuilderSection): boolean => !section.IsDeleted && !section.isDisabled;

/** Every change of a builder's layout. Positions count what is shown; deleted entries keep their places between. */
export class BuilderManager {
  readonly model: BuilderModel;
  /** What the host gave and, from the first change on, the columns one after the other. */
  sections: BuilderSection[] = [];
  /** The opened contents of page cards, the innermost last. */
  readonly temporarySections: TemporarySection[] = [];

  constructor(private readonly hooks: BuilderService) {
    const isAllowAddControlCondition = hooks.isAllowAddControlCondition();
    this.model = { layoutColumns: [], controlsSections: [], usedControls: [], isAllowAddControlCondition };
  }

  get innermost(): TemporarySection | undefined {
    return this.temporarySections.at(-1);
  }

  /** The card whose content is in sight. */
  private get openedPageCard(): BuilderControl | undefined {
    const { innermost } = this;
    const lists = [...this.temporarySections, ...this.sections];
    return innermost && lists.flatMap(({ controls }) => controls).find(({ id }) => id === innermost.Id);
  }

  updateLayoutColumns(count: number): void {
    const numbers = [...new Set(this.sections.map(({ Column }) => Column))].sort((a, b) => a - b);
    // Numbers that fit are taken at their word: sections stay in the second column when the first is empty.
    const fit = numbers.every((number) => number >= 1 && number <= count);
    this.model.layoutColumns = Array.from({ length: count }, (_, index) =>
      this.sections.filter(({ Column }) => Column === (fit ? index + 1 : numbers[index])).sort((a, b) => a.Order - b.Order),
    );
    this.hooks.afterBinding?.(
      this.model.controlsSections.flatMap(({ controls }) => controls),
      this.sections.flatMap(({ controls }) => controls),
    );
    this.findUsedControls();
  }

  isControlDisabled(item: PaletteItem): boolean {
    if (item.disabled || !item.isForOneUse) return !!item.disabled;
    const lists = this.innermost ? [this.innermost] : this.sections;
    return lists.some(({ controls }) => controls.some((control) => this.hooks.isControlsAreTheSame(control, item)));
  }

  hasUsableSection(column: BuilderSection[]): boolean {
    return column.some(isUsable);
  }

  newControl(item: PaletteItem): BuilderControl {
    const copy = objectDeepCopy(item);
    return Object.assign(copy, this.hooks.mapDroppingControl(copy, this.openedPageCard), { isDeleted: false, editMode: true });
  }

  /** Without a position it goes last. A control that stood somewhere before names that list in `from`. */
  placeControl(control: BuilderControl, list: ControlList, position = Infinity, from?: ControlList): void {
    if (from) remove(from.controls, control);
    insertBefore(list.controls, shownControls(list)[position], control);
    this.updateColumnList();
  }

  /** For a column that has no section to take the control. */
  placeInNewSection(control: BuilderControl, column: BuilderSection[], from?: ControlList): void {
    const section = createSection();
    column.unshift(section);
    this.placeControl(control, section, 0, from);
  }

  placeSection(column: BuilderSection[], position = Infinity, section = createSection(), from?: BuilderSection[]): void {
    if (from) remove(from, section);
    insertBefore(column, shownSections(column)[position] ?? column.find(({ IsDeleted }) => IsDeleted), section);
    this.updateColumnList();
  }

  /** Adds without dragging, to the page that is in sight. */
  add(item: PaletteItem, columnIndex: number): void {
    const { layoutColumns } = this.model;
    if (isSectionItem(item)) return this.placeSection(layoutColumns[0]);
    const list = this.innermost ?? layoutColumns[columnIndex].find(isUsable);
    if (list) this.placeControl(this.newControl(item), list);
    else this.placeInNewSection(this.newControl(item), layoutColumns[columnIndex]);
  }

  deleteControl(control: BuilderControl, list: ControlList): void {
    if (!this.hooks.deleteControl(control)) return this.afterRemoval();
    remove(list.controls, control);
    this.updateColumnList();
  }

  /** A stored section is only marked, so that the host can tell the server. */
  deleteSection(column: BuilderSection[], section: BuilderSection): void {
    remove(column, section);
    if (section.Id) column.push(Object.assign(section, { IsDeleted: true }));
    this.updateColumnList();
  }

  duplicateControl(control: BuilderControl, list: ControlList): BuilderControl {
    const copy = objectDeepCopy(control);
    copy.options = (copy.options ?? []).map((option) => ({ ...option, key: 0 }));
    this.hooks.duplicateControl(copy);
    list.controls.splice(list.controls.indexOf(control) + 1, 0, copy);
    this.updateColumnList();
    return copy;
  }

  /** Numbers sections and controls by where they stand. */
  updateColumnList(): void {
    for (const { Id, controls } of this.temporarySections) {
      controls.forEach((control, order) => Object.assign(control, { ParentPageCardId: Id, order }));
    }
    if (this.innermost) return;
    this.sections = this.model.layoutColumns.flatMap((column, index) =>
      column.map((section, Order) => Object.assign(section, { Column: index + 1, Order })),
    );
    for (const { controls } of this.sections) controls.forEach((control, order) => (control.order = order));
    this.afterRemoval();
  }

  private afterRemoval(): void {
    this.findUsedControls();
    if (!this.model.isAllowAddControlCondition) return;
    const editable = this.sections.filter(isUsable).flatMap(({ controls }) => controls);
    for (const control of editable) clearLostCondition(control, this.model.usedControls);
  }

  private findUsedControls(): void {
    this.model.usedControls = this.model.layoutColumns
      .flat()
      .flatMap(({ IsDeleted, controls }) => (IsDeleted ? [] : controls.filter(({ isDeleted }) => !isDeleted)));
  }
}

/** Its place is written into it when the layout is numbered. */
export function createSection<Control extends BuilderControl>(controls: Control[] = []): BuilderSection<Control> {
  const place = { Column: 0, Order: 0 };
  return {
    Id: 0,
    Title: '',
    Description: '',
    ChurchServiceId: 0,
    Type: SectionType.Custom,
    IsDeleted: false,
    controls,
    ...place,
  };
}

function remove<T>(list: T[], entry: T): void {
  const index = list.indexOf(entry);
  if (index >= 0) list.splice(index, 1);
}

function insertBefore<T>(list: T[], next: T | undefined, entry: T): void {
  list.splice(next ? list.indexOf(next) : list.length, 0, entry);
}
