import { RowId, SelectionFilter } from './table-records';

/**
 * The ticked rows of a table. A result may hold more rows than the table has seen, so the selection is
 * told by ids: the ticked ones, or after "select all" the ones left out.
 */
export class TableSelection<Row = any> {
  /** The same record for the whole life of the table, as screens receive it. */
  readonly filter: SelectionFilter = { selectAll: false, selectedOrExcludedIds: [] };
  /** The ticked rows that the table has been given so far, each once. */
  private readonly rows = new Map<RowId, Row>();

  constructor(private readonly idOf: (row: Row) => RowId) {}

  get selectedRows(): Row[] {
    return [...this.rows.values()];
  }

  isSelected(row: Row): boolean {
    return this.rows.has(this.idOf(row));
  }

  count(total: number): number {
    const listed = this.filter.selectedOrExcludedIds.length;
    return this.filter.selectAll ? total - listed : listed;
  }

  selectAll(rows: readonly Row[]): void {
    this.clear();
    this.filter.selectAll = true;
    this.tickLoadedRows(rows);
  }

  toggle(row: Row): void {
    const id = this.idOf(row);
    if (!this.rows.delete(id)) this.rows.set(id, row);
    if (!this.unlist(id)) this.filter.selectedOrExcludedIds.push(id);
  }

  clear(): void {
    this.filter.selectAll = false;
    this.filter.selectedOrExcludedIds = [];
    this.rows.clear();
  }

  /** Newly loaded rows are ticked by their ids and take the place of older records of the same rows. */
  tickLoadedRows(rows: readonly Row[]): void {
    const listed = new Set(this.filter.selectedOrExcludedIds);
    for (const row of rows) {
      const id = this.idOf(row);
      if (listed.has(id) !== this.filter.selectAll) this.rows.set(id, row);
    }
  }

  /** A deleted row is neither selected nor left out any more. Tells whether it was either. */
  forget(id: RowId): boolean {
    const wasTicked = this.rows.delete(id);
    return this.unlist(id) || wasTicked;
  }

  private unlist(id: RowId): boolean {
    const ids = this.filter.selectedOrExcludedIds;
    const at = ids.indexOf(id);
    if (at >= 0) ids.splice(at, 1);
    return at >= 0;
  }
}
