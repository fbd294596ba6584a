import type { SortDirection } from '@app/core/enums/enums';

/** What a list shows: one page of the result when the server pages it, otherwise all its rows. */
export interface GridDataSource<Row = any> {
  /** Without rows, a service may write null. */
  Data: Row[] | null;
  /** The number of rows of the whole result. */
  Total: number;
  ServerPaging: boolean;
  /** Another result than before, such as that of a new search: the table shows it from its first page. */
  startsOver?: boolean;
}

/** The answer as a screen holds it. */
export interface ShownRows<Row = any> extends GridDataSource<Row> {
  Data: Row[];
}

export interface PaginationFilter {
  /** From 1. */
  Page: number;
  PageSize: number;
}

export interface SortDescriptor {
  /** The sorted column's field, the server's sort key. */
  Member: string;
  SortDirection?: SortDirection;
}

export interface SelectionFilter {
  /** True: every row of the result except the listed ones; false: the listed ones alone. */
  selectAll: boolean;
  selectedOrExcludedIds: RowId[];
}

/** A selection at one moment. Later changes of the table don't reach it. */
export interface SelectedRows extends SelectionFilter {
  /** Of "all": the rows themselves, where the table holds every one. */
  ids?: RowId[];
  count?: number;
}

export type RowId = number | string;
