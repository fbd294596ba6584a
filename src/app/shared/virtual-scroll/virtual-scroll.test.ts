import { ListRange } from '@angular/cdk/collections';
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngrx/store';
import { NEVER, Observable, of, Subject } from 'rxjs';
import { Globals } from '@app/core/state/globals';
import { logoutCompleted } from '@app/core/state/session.actions';
import { GridDataSource, PaginationFilter } from '../table/table-records';
import { VirtualScrollService } from './virtual-scroll.service';
import { VirtualScrollDataSource } from './virtual-scroll-data-source';

interface Row {
  Id: number;
}

/** A server that holds so many rows, numbered from 1, and can lose some. */
class Rows {
  readonly asked: string[] = [];
  private rows: Row[];

  constructor(count: number) {
    this.rows = Array.from({ length: count }, (_, at) => ({ Id: at + 1 }));
  }

  delete(id: number): void {
    this.rows = this.rows.filter((row) => row.Id !== id);
  }

  page = ({ Page, PageSize }: PaginationFilter, overlay = false): Observable<GridDataSource<Row>> => {
    this.asked.push(`${Page}${overlay ? ' with overlay' : ''}`);
    return of({ Data: this.rows.slice((Page - 1) * PageSize, Page * PageSize), Total: this.rows.length, ServerPaging: true });
  };

  first(): GridDataSource<Row> {
    let first!: GridDataSource<Row>;
    this.page({ Page: 1, PageSize: 20 }).subscribe((page) => (first = page));
    this.asked.length = 0;
    return first;
  }
}

function open(server: Rows, fetch = server.page) {
  const source = new VirtualScrollDataSource(server.first(), 20, fetch);
  const viewChange = new Subject<ListRange>();
  source.connect({ viewChange });
  return {
    source,
    show: (start: number, end: number) => viewChange.next({ start, end }),
    ids: () => source.cachedData.map((row) => row?.Id),
  };
}

describe('VirtualScrollDataSource', () => {
  it('holds a slot for every row and fetches each page once, when it comes into view', () => {
    const server = new Rows(95);
    const { show, ids } = open(server);
    expect([ids().length, ids()[19], ids()[20]]).toEqual([95, 20, undefined]);
    show(40, 55);
    show(40, 55);
    expect(server.asked).toEqual(['3']);
    expect([ids()[39], ids()[40]]).toEqual([undefined, 41]);
    show(80, 95);
    expect([ids().length, ids()[94]]).toEqual([95, 95]);
  });

  it('goes on fetching for a list that left the screen and came back, as on a tab', () => {
    const server = new Rows(95);
    const answer = new Subject<GridDataSource<Row>>();
    const { source, ids } = open(server, () => answer);
    source.disconnect();
    source.connect({ viewChange: of({ start: 20, end: 30 }) });
    server.page({ Page: 2, PageSize: 20 }).subscribe(answer);
    expect(ids()[20]).toBe(21);
  });

  it.each([
    ['the number of pages shrinks', 41],
    ['the number of pages stays', 45],
  ])('misses and repeats no row after a deletion when %s', (_case, count) => {
    const server = new Rows(count);
    const { source, show, ids } = open(server);
    show(0, 40);
    server.delete(3);
    source.deleteItem(3, 'Id');
    show(20, count - 1);
    expect(ids()).toEqual([1, 2, ...Array.from({ length: count - 3 }, (_, at) => at + 4)]);
  });

  it('asks again for a page that failed, and fetches what is in view after a new start', () => {
    const server = new Rows(95);
    let isDown = true;
    const { source, show, ids } = open(server, (page) =>
      isDown ? new Observable((answer) => answer.complete()) : server.page(page),
    );
    show(40, 55);
    isDown = false;
    show(41, 55);
    expect(ids()[41]).toBe(42);
    source.resetDataSource(server.first());
    expect(ids()[41]).toBe(42);
  });
});

describe('VirtualScrollService', () => {
  const globals = { currentUserSettingsVm: { CurrentLoggedInUserId: 1, CurrentChurchServiceId: '7' } };

  const openList = (fetch: Rows['page']) => {
    const list = TestBed.runInInjectionContext(() => new VirtualScrollService<Row>());
    list.initDataSource(20, fetch, 'lst_test');
    return list;
  };

  beforeEach(() => {
    globals.currentUserSettingsVm.CurrentLoggedInUserId = 1;
    TestBed.configureTestingModule({ providers: [provideStore(), { provide: Globals, useValue: globals }] });
  });

  it('shows a known first page at once and refreshes it quietly', () => {
    const server = new Rows(30);
    openList(server.page);
    expect(openList(() => NEVER).items[0]).toEqual({ Id: 1 });
    openList(server.page);
    expect(server.asked).toEqual(['1 with overlay', '1']);
  });

  it.each([
    ['signs out', () => TestBed.inject(Store).dispatch(logoutCompleted())],
    ['is another', () => void (globals.currentUserSettingsVm.CurrentLoggedInUserId = 2)],
  ])('shows nothing of an earlier list when the user %s', (_case, change) => {
    openList(new Rows(30).page);
    change();
    expect(openList(() => NEVER).items).toEqual([]);
  });

  it('says that there is nothing after a reset, and shows rows again that a refresh brings', () => {
    const list = openList(new Rows(30).page);
    list.resetDataSource();
    expect([list.showNoResultMsg, list.items]).toEqual([true, []]);
    list.refreshDataSource();
    expect([list.showNoResultMsg, list.items.length]).toEqual([false, 30]);
  });
});
