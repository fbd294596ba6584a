import { inject } from '@angular/core';
import { Sort } from '@angular/material/sort';
import { BehaviorSubject, combineLatest, map, Observable } from 'rxjs';
import { BaseManager } from '@app/core/base/base-manager';
import { SortDirection } from '@app/core/enums/enums';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { CustomizableColumn, SavedColumnState } from './customizable-column';
import { sortRows } from './sort-rows';
import type { TableComponent } from './table.component';
import type { TableColumnComponent } from './table-column.component';
import { GridDataSource, RowId, ShownRows, SortDescriptor } from './table-records';

/** The table's own column of check boxes. */
export const SELECT_COLUMN = 'Select';

const DIRECTIONS: Record<string, SortDirection | undefined> = { asc: SortDirection.Ascending, desc: SortDirection.Descending };

/** The logic of a table: its rows, the columns it shows, the saved column layout and the sorting. */
export class TableManager extends BaseManager<TableComponent> {
  /** What the person chose on an earlier visit: not read yet, nothing, or each column's state. */
  private layout?: Map<string, boolean> | null;
  private announced?: string[];
  private readonly turned = new BehaviorSubject<void>(undefined);
  private readonly localStorage = inject(LocalStorageWrapper);

  private get model() {
    return this.view.model;
  }

  setDataSource(source: GridDataSource): void {
    const { model, view } = this;
    const rows = model.tableDataSource;
    source.Data ??= [];
    model.dataSource = source as ShownRows;
    model.totalCount = source.Total;
    model.serverPaging = source.ServerPaging;
    view.pager.length = source.Total;
    // The server's own order stands until the person sorts rows that are all here.
    if (source.ServerPaging) rows.sort = null;
    if (source.startsOver) view.pager.pageIndex = 0;
    rows.data = model.dataSource.Data;
    model.selection.tickLoadedRows(rows.data);
  }

  /** The rows of the pager's page, anew with every change of the rows or the page. */
  pageRows(): Observable<readonly any[]> {
    return combineLatest([this.model.tableDataSource.connect(), this.turned]).pipe(map(([rows]) => this.pageOf(rows)));
  }

  /** After the pager moved; a page of the server stays until the next one comes. */
  turnPage(): void {
    if (!this.model.serverPaging) this.turned.next();
  }

  private pageOf(rows: readonly unknown[]): readonly unknown[] {
    const { pager, hidePager } = this.view;
    if (!this.model.dataSource || this.model.serverPaging || hidePager) return rows;
    pager.length = rows.length;
    pager.pageIndex = Math.min(pager.pageIndex, pager.getNumberOfPages() - 1);
    return rows.slice(pager.pageIndex * pager.pageSize, (pager.pageIndex + 1) * pager.pageSize);
  }

  removeRow(id: RowId): void {
    const { dataSource, selection } = this.model;
    const at = dataSource?.Data.findIndex((row) => row[this.view.idPropName] === id) ?? -1;
    if (!dataSource || at < 0) return;
    const wasLastOfPage = this.isLastOfPage(dataSource);
    // In place: the screen counts by the same record.
    const { Data, Total } = dataSource;
    this.setDataSource(Object.assign(dataSource, { startsOver: false, Data: Data.filter((_, i) => i !== at), Total: Total - 1 }));
    if (selection.forget(id)) this.view.selectionChanged();
    if (wasLastOfPage) this.view.askForFirstPage();
  }

  private isLastOfPage({ Data, ServerPaging }: ShownRows): boolean {
    const { Page, PageSize } = this.model.paginationFilter;
    if (ServerPaging) return Data.length <= 1;
    return !!Page && !!PageSize && Data.length - (Page - 1) * PageSize <= 1;
  }

  /** Sorting starts with the first page; the screen that hears of it asks for that page itself. */
  changeSort({ active, direction }: Sort): SortDescriptor {
    const { model, view } = this;
    view.pager.pageIndex = 0;
    if (!model.serverPaging && !model.tableDataSource.sort) {
      model.tableDataSource.sortData = sortRows;
      model.tableDataSource.sort = view.sorting;
    }
    return { Member: active, SortDirection: DIRECTIONS[direction] };
  }

  /** The columns follow what the screen declares, hides or adds from one check to the next. */
  setDisplayedColumns(): void {
    const { model, view } = this;
    const declared = view.columns.toArray();
    this.setCustomizableColumns(declared);
    const switchedOff = new Set(model.customizableColumns.filter((column) => !column.isVisible).map((column) => column.field));
    const shown = declared.filter(
      (column) => belongsTo(column, model.isMobileView) && !column.hidden && !switchedOff.has(column.field),
    );
    const isSelectable = model.allowSelection && (!model.isMobileView || view.allowSelectionInMobileAlso);
    const fields = [...(isSelectable ? [SELECT_COLUMN] : []), ...shown.map((column) => column.field)];
    model.hasHeader = isSelectable || shown.some((column) => column.header);
    if (fields.join() !== model.displayedColumns.join()) model.displayedColumns = fields;
  }

  toggleColumnVisibilty(entry: CustomizableColumn): void {
    const states: SavedColumnState[] = this.model.customizableColumns.map(({ field, isVisible }) => ({
      field,
      isVisible: field === entry.field ? !isVisible : isVisible,
    }));
    this.layout = asLayout(states);
    this.localStorage.set(this.view.customizableStoragekey!, states);
    this.setDisplayedColumns();
  }

  private setCustomizableColumns(declared: TableColumnComponent[]): void {
    const { model, view } = this;
    model.customizableColumns = this.customizableColumns(declared);
    const visible = model.customizableColumns.filter((column) => column.isVisible).map((column) => column.field);
    if (!view.customizableStoragekey || visible.join() === this.announced?.join()) return;
    this.announced = visible;
    // The screen may show what it hears, and it is just being drawn.
    queueMicrotask(() => view.visibleColumns.emit(visible));
  }

  private customizableColumns(declared: TableColumnComponent[]): CustomizableColumn[] {
    const key = this.view.customizableStoragekey;
    if (!key) return [];
    if (this.layout === undefined) this.layout = asLayout(this.localStorage.get(key));
    const { layout } = this;
    return declared
      .filter((column) => column.menuHeaderKey)
      .map((column) => ({
        field: column.field,
        title: column.menuHeaderKey!,
        isCustomizable: column.isCustomizable,
        isVisibleInList: !column.hidden,
        isVisible: !column.isCustomizable || (layout ? !!layout.get(column.field) : !column.isCustomizableHiddenByDefault),
      }));
  }
}

function belongsTo({ viewMode }: TableColumnComponent, isMobileView: boolean): boolean {
  const other = isMobileView ? 'desktop' : 'mobile';
  return viewMode !== other;
}

/** Anything but a list of column states counts as no saved layout. */
function asLayout(saved: unknown): Map<string, boolean> | null {
  if (!Array.isArray(saved)) return null;
  return new Map((saved as SavedColumnState[]).map((state) => [state?.field, state?.isVisible]));
}
