/** One entry of the column menu. */
export interface CustomizableColumn {
  field: string;
  /** A translation key. */
  title: string;
  /** Otherwise the entry is listed, but can't be switched off. */
  isCustomizable: boolean;
  /** False while the screen hides the column. */
  isVisibleInList: boolean;
  isVisible: boolean;
}

/** The same entry as a browser keeps it between visits. */
export type SavedColumnState = Pick<CustomizableColumn, 'field' | 'isVisible'>;
