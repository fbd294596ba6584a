import { CollectionViewer, DataSource, ListRange } from '@angular/cdk/collections';
import { BehaviorSubject, defer, finalize, Observable, Subscription } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { LostAnswers } from '../requests/lost-answers';
import { GridDataSource, PaginationFilter } from '../table/table-records';

/** Asks the server for one page; the flag asks for the progress overlay. A refusal brings no page. */
export type PageChange<Row = any> = (
  page: PaginationFilter,
  displayBlockUI: boolean,
) => Observable<GridDataSource<Row> | null | undefined>;

/** One slot per row of the whole result; a slot is empty until the page with its row has been fetched. */
export class VirtualScrollDataSource<Row = any> extends DataSource<Row | undefined> {
  serverPaging = false;
  cachedData: (Row | undefined)[] = [];
  /** Indexes from 0. */
  readonly fetchedPages = new Set<number>();
  readonly dataStream = new BehaviorSubject<(Row | undefined)[]>([]);
  private visible: ListRange = { start: 0, end: 0 };
  private requests = new Subscription();
  private subscription?: Subscription;

  constructor(
    firstPage: GridDataSource<Row>,
    private readonly pageSize: number,
    private readonly pageChange: PageChange<Row>,
  ) {
    super();
    this.resetDataSource(firstPage);
  }

  connect(viewer: CollectionViewer): Observable<(Row | undefined)[]> {
    this.subscription = viewer.viewChange.subscribe((range) => {
      this.visible = range;
      this.fetchVisiblePages();
    });
    return this.dataStream;
  }

  disconnect(): void {
    this.subscription?.unsubscribe();
    this.dropRequests();
  }

  /** Starts again from a new first page; what is in view beyond it is fetched anew. */
  resetDataSource({ Data, Total, ServerPaging = Total > (Data?.length ?? 0) }: GridDataSource<Row>): void {
    this.dropRequests();
    this.fetchedPages.clear();
    this.serverPaging = ServerPaging;
    this.cachedData = ServerPaging ? new Array<Row | undefined>(Total).fill(undefined) : (Data ?? []);
    if (ServerPaging) {
      this.fetchedPages.add(0);
      this.fill(0, Data ?? []);
    }
    this.deliver();
    this.fetchVisiblePages();
  }

  /** Later rows move up by one, so a page that now ends in an empty slot has to be fetched again. */
  deleteItem(id: unknown, idProp: keyof Row): void {
    const kept = this.cachedData.filter((row) => !row || row[idProp] !== id);
    if (kept.length === this.cachedData.length) return;
    this.dropRequests();
    this.cachedData = kept;
    for (const page of this.fetchedPages) {
      if (this.slotsOf(page).includes(undefined)) this.fetchedPages.delete(page);
    }
    this.deliver();
    this.fetchVisiblePages();
  }

  private fetchVisiblePages(): void {
    const { start, end } = this.visible;
    if (!this.serverPaging || end <= start) return;
    const last = Math.min(end, this.cachedData.length) - 1;
    for (let page = Math.floor(start / this.pageSize); page * this.pageSize <= last; page++) this.fetchPage(page);
  }

  private fetchPage(page: number): void {
    if (this.fetchedPages.has(page)) return;
    this.fetchedPages.add(page);
    let arrived = false;
    const asked = defer(() => this.pageChange({ Page: page + 1, PageSize: this.pageSize }, false));
    const request = appInjector
      .get(LostAnswers)
      .untilAnswered(asked)
      // A page that failed or was given up is asked for again when it next comes into view.
      .pipe(finalize(() => arrived || this.fetchedPages.delete(page)))
      .subscribe((answer) => {
        if (!answer) return;
        arrived = true;
        this.fill(page, answer.Data ?? []);
        this.deliver();
      });
    this.requests.add(request);
  }

  /** A page shorter than its slots is the end of the result. */
  private fill(page: number, rows: Row[]): void {
    const start = page * this.pageSize;
    const isShort = rows.length < this.slotsOf(page).length;
    this.cachedData.splice(start, isShort ? Infinity : rows.length, ...rows);
  }

  private slotsOf(page: number): (Row | undefined)[] {
    return this.cachedData.slice(page * this.pageSize, (page + 1) * this.pageSize);
  }

  /** Answers under way still count the rows as they stood before. */
  private dropRequests(): void {
    this.requests.unsubscribe();
    this.requests = new Subscription();
  }

  private deliver(): void {
    this.dataStream.next(this.cachedData);
  }
}
