import { inject, Injectable, OnDestroy } from '@angular/core';
import { defer, finalize, Subscription } from 'rxjs';
import { BaseUtility } from '@app/core/base/base-utility';
import { LostAnswers } from '../requests/lost-answers';
import { GridDataSource } from '../table/table-records';
import { VirtualScrollCacheService } from './virtual-scroll-cache.service';
import { PageChange, VirtualScrollDataSource } from './virtual-scroll-data-source';

const EMPTY: GridDataSource = { Data: [], Total: 0, ServerPaging: false };

/** The controller of one endless list; the list's component lists it among its own providers. */
@Injectable()
export class VirtualScrollService<Row = any> extends BaseUtility implements OnDestroy {
  pageChange!: PageChange<Row>;
  pageSize!: number;
  uniqueKey!: string;
  /** None until the first page is there. */
  dataSource?: VirtualScrollDataSource<Row>;
  /** The current slots: a row, or nothing where its page hasn't been fetched yet. */
  items: readonly (Row | undefined)[] = [];
  showSkeleton = false;
  showNoResultMsg = false;

  private readonly lostAnswers = inject(LostAnswers);
  private readonly cache = inject(VirtualScrollCacheService);
  private firstPage?: Subscription;
  private slots?: Subscription;

  /** A list that was open before shows its last first page at once and refreshes it quietly. */
  initDataSource(pageSize: number, pageChange: PageChange<Row>, uniqueKey: string): void {
    Object.assign(this, { pageSize, pageChange, uniqueKey });
    this.close();
    this.showSkeleton = this.isMobile() || this.isIpadPortrait();
    const known = this.cache.getCacheByKey(uniqueKey);
    if (known) this.show(known);
    this.fetchFirstPage(!known);
  }

  refreshDataSource(displayBlockUI = true): void {
    this.fetchFirstPage(displayBlockUI);
  }

  /** After the row was deleted on the server. */
  deleteItem(id: unknown, idProp: keyof Row): void {
    this.cache.removeCache(this.uniqueKey);
    this.dataSource?.deleteItem(id, idProp);
    this.showNoResultMsg = this.dataSource?.cachedData.length === 0;
  }

  resetDataSource(): void {
    this.firstPage?.unsubscribe();
    this.cacheAndShow(EMPTY);
  }

  ngOnDestroy(): void {
    this.close();
  }

  private fetchFirstPage(displayBlockUI: boolean): void {
    this.firstPage?.unsubscribe();
    const request = defer(() => this.pageChange({ Page: 1, PageSize: this.pageSize }, displayBlockUI));
    this.firstPage = this.lostAnswers
      .untilAnswered(request)
      .pipe(finalize(() => (this.showSkeleton = false)))
      .subscribe((page) => page && this.cacheAndShow(page));
  }

  private cacheAndShow(page: GridDataSource<Row>): void {
    this.cache.updateCache(this.uniqueKey, page);
    this.show(page);
  }

  private show(page: GridDataSource<Row>): void {
    this.showSkeleton = false;
    this.showNoResultMsg = page.Total === 0;
    if (this.dataSource) return this.dataSource.resetDataSource(page);
    this.dataSource = new VirtualScrollDataSource(page, this.pageSize, this.pageChange);
    this.slots = this.dataSource.dataStream.subscribe((items) => (this.items = items));
  }

  private close(): void {
    this.firstPage?.unsubscribe();
    this.slots?.unsubscribe();
    this.dataSource?.disconnect();
    this.dataSource = undefined;
    this.items = [];
  }
}
