import type { ValidatorFn } from '@angular/forms';
import type { SectionType } from '@app/core/enums/enums';
import type { FieldOption } from '@app/shared/custom-fields/field-config';
import type { IconReference } from '@app/shared/icon/icon-drawing';

/** What the palette offers. A host's own items may carry more, which then reaches the placed control. */
export interface PaletteItem<Value = unknown> {
  /** A `ControlType` for a field, a `CardType` for a page card. */
  ControlType: number;
  /** In the built-in palettes a text's key below "staticControls."; everywhere else the name itself. */
  alias: string;
  icon?: IconReference | null;
  isCustomField?: boolean;
  /** A `MemberFieldKey`. */
  columnKey?: number;
  options?: FieldOption[];
  value?: Value;
  /** May be placed once on a page, and is never duplicated. */
  isForOneUse?: boolean;
  /** The options belong to another part of the system: only the label can be edited. */
  preventEditOptions?: boolean;
  disabled?: boolean;
}

/** One tab of the palette. */
export interface PaletteSection {
  header: string;
  controls: PaletteItem[];
}

/** A placed field or card. The builder edits it in place and keeps whatever else its host put on it. */
export interface BuilderControl<Value = unknown> extends PaletteItem<Value> {
  /** The host's stored id. */
  id?: number;
  /** What display conditions call it: the stored id, or a GUID until there is one. */
  uniqueId?: number | string;
  order?: number | null;
  /** Only a control that says false is shown. */
  isDeleted?: boolean;
  editMode?: boolean;
  /** Holds `Validators.required` when the field is mandatory. */
  validations?: ValidatorFn[] | null;
  /** A `FieldCondition` as JSON. */
  config?: string | null;
  /** The page card whose content this card is. */
  ParentPageCardId?: number | null;
  headerIcon?: string;
  isHidden?: boolean;
  /** For hosts that store each control by itself: this one has not reached the server. */
  isUnsaved?: boolean;
}

/** What controls are placed in: a section of the layout, or the content of a page card. */
export interface ControlList<Control extends BuilderControl = BuilderControl> {
  /** 0 for a section that is not stored yet. */
  Id: number;
  Title: string;
  /** Only a section that says false is shown. */
  IsDeleted?: boolean;
  controls: Control[];
  /** Shown, but nothing in it can be changed. */
  isDisabled?: boolean;
}

export interface BuilderSection<Control extends BuilderControl = BuilderControl> extends ControlList<Control> {
  /** Counted from 1 once the layout was changed. */
  Column: number;
  /** Counted from 0. */
  Order: number;
  Description?: string;
  ChurchServiceId?: number;
  Type?: SectionType;
}

/** The content of the page card `Id`, opened over the layout. */
export type TemporarySection = ControlList;

export const shownControls = (list: ControlList): BuilderControl[] =>
  list.controls.filter(({ isDeleted }) => isDeleted === false);
export const shownSections = (column: BuilderSection[]): BuilderSection[] =>
  column.filter(({ IsDeleted }) => IsDeleted === false);
