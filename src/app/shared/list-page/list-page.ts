import { DestroyRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { defer, Observable, Subscription } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { LostAnswers } from '../requests/lost-answers';
import { GridDataSource, PaginationFilter, SelectionFilter, ShownRows, SortDescriptor } from '../table/table-records';

/** The request of a list: where it stands, its order, and whatever else the screen asks by. */
export interface ListFilter extends PaginationFilter {
  Sort?: SortDescriptor | null;
}

/**
 * The state of a list screen: its filter, the answer that its table shows and the ticked rows.
 * The table's outputs go straight to the methods of the same meaning.
 */
export class ListPage<Filter extends ListFilter, Row = any> {
  dataSource?: ShownRows<Row>;
  selection: SelectionFilter = { selectAll: false, selectedOrExcludedIds: [] };
  /** What the rows on the screen were found by. Exports and messages go by it, whatever has been chosen since. */
  listedBy: Filter;
  private running?: Subscription;

  constructor(
    private readonly screen: DestroyRef,
    readonly filter: Filter,
    private readonly ask: (filter: Filter) => Observable<GridDataSource<Row> | null | undefined>,
  ) {
    this.listedBy = { ...filter };
    screen.onDestroy(() => this.running?.unsubscribe());
  }

  /** Asks for the rows that the filter describes; an answer to an earlier question no longer counts. */
  load(startsOver = false): void {
    this.running?.unsubscribe();
    let asked = this.filter;
    const question = defer(() => {
      const answer = this.ask(this.filter);
      asked = { ...this.filter };
      return answer;
    });
    const request = appInjector.get(LostAnswers).untilAnswered(question);
    this.running = request.subscribe((answer) => {
      if (answer) this.listedBy = asked;
      // The last rows of the last page are gone.
      const isBeyondEnd = answer?.ServerPaging && answer.Total > 0 && !answer.Data?.length && this.filter.Page > 1;
      if (isBeyondEnd) this.loadFirstPage();
      else if (answer) this.dataSource = { ...answer, Data: answer.Data ?? [], startsOver };
    });
  }

  /** After a change of what the list is asked by: another result starts at its beginning. */
  loadFirstPage(change: Partial<Filter> = {}): void {
    Object.assign(this.filter, change, { Page: 1 });
    this.load(true);
  }

  /** Loads again on every announcement, as when a dialog saved a record that the list shows. */
  reloadOn(announced: Observable<unknown>): void {
    announced.pipe(takeUntilDestroyed(this.screen)).subscribe(() => this.load());
  }

  pageChanged({ Page, PageSize }: PaginationFilter): void {
    Object.assign(this.filter, { Page, PageSize });
    this.load();
  }

  /** Rows that are all here are sorted by the table; the order still goes with the next request. */
  sortChanged(sort: SortDescriptor): void {
    Object.assign(this.filter, { Sort: { ...sort }, Page: 1 });
    if (this.dataSource?.ServerPaging) this.load();
    else this.listedBy = { ...this.listedBy, Sort: this.filter.Sort };
  }

  selectionChanged({ selectAll, selectedOrExcludedIds }: SelectionFilter): void {
    this.selection = { selectAll, selectedOrExcludedIds: [...selectedOrExcludedIds] };
  }

  get selectedCount(): number {
    const listed = this.selection.selectedOrExcludedIds.length;
    return this.selection.selectAll ? (this.dataSource?.Total ?? 0) - listed : listed;
  }
}
