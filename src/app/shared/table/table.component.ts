import { NgTemplateOutlet } from '@angular/common';
import {
  AfterContentChecked,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ContentChildren,
  ElementRef,
  EventEmitter,
  HostListener,
  inject,
  Input,
  NgZone,
  OnChanges,
  OnInit,
  Output,
  QueryList,
  SimpleChanges,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { PageEvent } from '@angular/material/paginator';
import { MatSort, MatSortModule, Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { SortDirection } from '@app/core/enums/enums';
import { FirstEntryComponent } from '../floating-action/first-entry.component';
import { IconComponent } from '../icon/icon.component';
import { NoDataResultComponent } from '../no-data/no-data-result.component';
import { SkeletonComponent } from '../skeleton/skeleton.component';
import { ToolbarComponent } from '../toolbar/toolbar.component';
import { CustomizableColumn } from './customizable-column';
import { MobileHeaderActionsDirective } from './mobile-header-actions.directive';
import { NoDirectionOverridesDirective } from './no-direction-overrides.directive';
import { rowsInSightFirst } from './rows-in-sight';
import { SELECT_COLUMN, TableManager } from './table.manager';
import { TableColumnComponent } from './table-column.component';
import { TableModel } from './table-model';
import { TablePagerComponent } from './table-pager.component';
import { GridDataSource, PaginationFilter, RowId, SelectedRows, SelectionFilter, SortDescriptor } from './table-records';
import { TableSelection } from './table-selection';
import { TableStyleDirective } from './table-style.directive';

let count = 0;

/**
 * The program's one data table. A screen gives it a page or all rows of a result, declares the columns inside it
 * and listens to what the person asks for: another page, another order, a selection.
 */
@Component({
  selector: 'pn-table',
  imports: [
    IconComponent,
    MatMenuModule,
    MatSortModule,
    MatTableModule,
    MobileHeaderActionsDirective,
    NgTemplateOutlet,
    FirstEntryComponent,
    NoDataResultComponent,
    NoDirectionOverridesDirective,
    SkeletonComponent,
    TablePagerComponent,
    TableStyleDirective,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './table.component.html',
  styleUrl: './table.component.scss',
  // The toolbar and the cells are the screens' own elements, and some of these rules are for them.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TableComponent<Row = any> extends BaseComponent implements OnChanges, OnInit, AfterContentChecked {
  @Input() dataSource?: GridDataSource<Row> | null;
  /** The name of the rows' id property. */
  @Input({ required: true }) idPropName!: string;
  @Input() pageSize?: number;
  /** From 1. */
  @Input() pageIndex?: number;
  @Input() hidePager = false;
  @Input() displayFooter = false;
  /** Marks a column as sorted; the rows are expected to come in that order. */
  @Input() defaultSort?: SortDescriptor | null;
  @Input() allowSelection = false;
  @Input() allowSelectionInMobileAlso = false;
  /** Without it, narrow windows show the toolbar only while rows are selected. */
  @Input() isToolbarVisibleInMobileView = false;
  /** For a toolbar whose buttons make sense without rows, too. */
  @Input() isToolbarVisibleWhenEmpty = false;
  @Input() hideLastRowBorder = false;
  @Input() hideSkeletonAvatar = false;
  /** Switches the column menu on and names the saved column layout. */
  @Input() customizableStoragekey?: string;
  /** The body grows with its rows instead of scrolling within the free height. */
  @Input() ignoreHeight = false;
  /** On wide windows the share of the height that the table may reach down to, such as "3:4". */
  @Input() height?: string;
  /** Screens say it, but the table finds a surrounding dialog by itself. */
  @Input() insideModal = false;
  @Input() filterPredicate?: (row: Row, filter: string) => boolean;
  /** Filters the rows in memory. */
  @Input() filter?: string;

  @Output() readonly page = new EventEmitter<PaginationFilter>();
  @Output() readonly sort = new EventEmitter<SortDescriptor>();
  @Output() readonly selection = new EventEmitter<SelectionFilter>();
  @Output() readonly visibleColumns = new EventEmitter<string[]>();

  /** Its own columns, not those of a table inside a cell. */
  @ContentChildren(TableColumnComponent) columns!: QueryList<TableColumnComponent>;
  @ViewChild(TablePagerComponent, { static: true }) pager!: TablePagerComponent;
  @ViewChild(MatSort, { static: true }) sorting!: MatSort;
  @ViewChild('body', { static: true }) private readonly body!: ElementRef<HTMLElement>;

  readonly selectColumn = SELECT_COLUMN;
  private readonly id = `rows-${++count}`;
  protected readonly drawnRows = rowsInSightFirst<Row>(
    defer(() => this.manager.pageRows()),
    inject(NgZone),
    () => this.ignoreHeight || this.body.nativeElement.scrollTop > 0,
  );
  readonly model = new TableModel<Row>(new TableSelection((row) => this.idOf(row)));
  private readonly manager = new TableManager(this);
  private readonly changeDetector = inject(ChangeDetectorRef);

  constructor() {
    super();
    this.resized();
  }

  ngOnChanges(changes: SimpleChanges): void {
    const { model, pager } = this;
    if (this.allowSelection) model.allowSelection = true;
    if (changes['pageSize'] && this.pageSize) {
      model.paginationFilter.PageSize = pager.pageSize = this.pageSize;
    }
    if (changes['pageIndex'] && this.pageIndex! > 0) pager.pageIndex = this.pageIndex! - 1;
    if (this.defaultSort && !this.sorting.active) this.markSorted(this.defaultSort);
    if (changes['dataSource'] && this.dataSource) {
      // Another result is read from its beginning.
      if (this.dataSource.startsOver) this.body.nativeElement.scrollTop = 0;
      this.manager.setDataSource(this.dataSource);
    } else if (changes['pageIndex'] || changes['pageSize'] || changes['hidePager']) {
      this.manager.turnPage();
    }
    if (this.filterPredicate) model.tableDataSource.filterPredicate = this.filterPredicate;
    if (changes['filter']) model.tableDataSource.filter = this.filter ?? '';
  }

  ngOnInit(): void {
    if (!this.idPropName) throw new Error('Missing Id Property Name');
  }

  ngAfterContentChecked(): void {
    this.manager.setDisplayedColumns();
  }

  @HostListener('window:resize')
  resized(): void {
    this.model.isMobileView = this.isMobile() || this.isIpadPortrait();
  }

  trackByFunction = (_position: number, row: Row): string => `${this.idOf(row)}`;

  /** Of its tick box, which is named after the row's first cell. */
  protected rowId(row: Row): string {
    return `${this.id}-${this.idOf(row)}`;
  }

  get isEverythingSelected(): boolean {
    const { selectAll, selectedOrExcludedIds } = this.model.selection.filter;
    return selectAll && !selectedOrExcludedIds.length;
  }

  isSelected(row: Row): boolean {
    return this.model.selection.isSelected(row);
  }

  toggleSelectedRow(row: Row): void {
    if (!this.model.allowSelection) return;
    const { model } = this;
    model.selection.toggle(row);
    // "All" but every single one is nobody, and must not pass for a selection.
    if (!model.selectedCount) model.selection.clear();
    this.selectionChanged();
  }

  selectAll(): void {
    if (!this.model.allowSelection) return;
    this.model.selection.selectAll(this.filteredData);
    this.selectionChanged();
  }

  clearSelection(): void {
    this.model.selection.clear();
    this.selectionChanged();
  }

  masterToggle(): void {
    if (this.model.selection.filter.selectAll) this.clearSelection();
    else this.selectAll();
  }

  selectionChanged(): void {
    this.selection.emit(this.model.selection.filter);
  }

  /** After a row was deleted on the server. */
  removeRowFromGrid(id: RowId): void {
    this.manager.removeRow(id);
  }

  /** Screens call it after changing rows in place, when nothing else would redraw them. */
  detectChanges(): void {
    this.changeDetector.detectChanges();
  }

  get selectedRows(): SelectedRows {
    const { selection, selectedCount: count, tableDataSource, totalCount } = this.model;
    const { selectAll, selectedOrExcludedIds } = selection.filter;
    const isWhole = selectAll && tableDataSource.data.length === totalCount;
    const ids = isWhole ? tableDataSource.data.filter((row) => this.isSelected(row)).map((row) => this.idOf(row)) : undefined;
    return { selectAll, selectedOrExcludedIds: [...selectedOrExcludedIds], ids, count };
  }

  get clientSelectedRows(): Row[] {
    return this.model.selection.selectedRows;
  }

  get clientSelectedRowsCount(): number {
    return this.clientSelectedRows.length;
  }

  get filteredData(): Row[] {
    return this.model.tableDataSource.filteredData;
  }

  pageChanged({ pageIndex, pageSize }: PageEvent): void {
    const { paginationFilter, serverPaging } = this.model;
    Object.assign(paginationFilter, { Page: pageIndex + 1, PageSize: pageSize });
    this.manager.turnPage();
    if (serverPaging) this.page.emit(paginationFilter as PaginationFilter);
    this.body.nativeElement.scrollTo?.({ top: 0, behavior: 'smooth' });
  }

  askForFirstPage(): void {
    this.pager.pageIndex = 0;
    this.manager.turnPage();
    this.page.emit(Object.assign(this.model.paginationFilter, { Page: 1, PageSize: this.pager.pageSize }));
  }

  sorted(sort: Sort): void {
    if (this.model.dataSource) this.sort.emit(this.manager.changeSort(sort));
  }

  toggleColumn(column: CustomizableColumn, click: Event): void {
    click.stopPropagation();
    this.manager.toggleColumnVisibilty(column);
  }

  private idOf(row: Row): RowId {
    return (row as Record<string, RowId>)[this.idPropName];
  }

  private markSorted({ Member, SortDirection: direction }: SortDescriptor): void {
    this.sorting.active = Member;
    this.sorting.direction = direction === undefined ? '' : direction === SortDirection.Ascending ? 'asc' : 'desc';
    this.sorting.ngOnChanges();
  }
}
