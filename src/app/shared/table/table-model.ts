import { MatTableDataSource } from '@angular/material/table';
import { CustomizableColumn } from './customizable-column';
import { PaginationFilter, ShownRows } from './table-records';
import { TableSelection } from './table-selection';

/** What a table knows and shows. */
export class TableModel<Row = any> {
  dataSource?: ShownRows<Row>;
  /** Filters the rows in memory; sorts them too unless the server does. */
  readonly tableDataSource = new MatTableDataSource<Row>();
  readonly paginationFilter: Partial<PaginationFilter> = {};
  serverPaging = false;
  totalCount = 0;
  isMobileView = false;
  /** Once allowed, selecting stays allowed. */
  allowSelection = false;
  displayedColumns: string[] = [];
  /** A phone's summary column has no heading, and then there is no header row. */
  hasHeader = true;
  customizableColumns: CustomizableColumn[] = [];

  constructor(readonly selection: TableSelection<Row>) {}

  /** Phones show waiting rows until the first answer; wide windows an empty table. */
  get showSkeleton(): boolean {
    return this.isMobileView && !this.dataSource;
  }

  get showNoResultMsg(): boolean {
    const { filter, filteredData } = this.tableDataSource;
    return !!this.dataSource && (this.totalCount === 0 || (!!filter && !filteredData.length));
  }

  get selectedCount(): number {
    return this.selection.count(this.totalCount);
  }
}
