import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SortDirection } from '@app/core/enums/enums';
import { TABLE } from './table';
import { TableComponent } from './table.component';
import { GridDataSource, PaginationFilter, SelectionFilter, SortDescriptor } from './table-records';

interface Row {
  Id: number;
  Name: string;
}

const rows = (from: number, count: number): Row[] =>
  Array.from({ length: count }, (_, at) => ({ Id: from + at, Name: `Person ${from + at}` }));
const serverPage = (from: number, Total = 120): GridDataSource<Row> => ({ Data: rows(from, 3), Total, ServerPaging: true });

@Component({
  imports: [TABLE],
  template: `<pn-table
    idPropName="Id"
    customizableStoragekey="test-columns"
    [allowSelection]="true"
    [dataSource]="source"
    [defaultSort]="defaultSort"
    [pageSize]="pageSize"
    [pageIndex]="pageIndex"
    [hidePager]="hidePager"
    [filter]="filter"
    (page)="pages.push({ Page: $event.Page, PageSize: $event.PageSize })"
    (sort)="sorts.push($event)"
    (selection)="selected = $event"
    (visibleColumns)="visible = $event"
  >
    <pn-table-column field="Name" menuHeaderKey="name" [allowSorting]="true">
      <ng-template pnTemplateHeader>Name</ng-template>
      <ng-template pnTemplateCell let-row="element">{{ row.Name }}</ng-template>
    </pn-table-column>
    @if (showsCity) {
      <pn-table-column field="City" viewMode="desktop"><ng-template pnTemplateHeader>City</ng-template></pn-table-column>
    }
    <pn-table-column field="Note" menuHeaderKey="note" [isCustomizable]="true" [hidden]="hidesNote">
      <ng-template pnTemplateHeader>Note</ng-template>
    </pn-table-column>
    <pn-table-column field="Extra" menuHeaderKey="extra" [isCustomizable]="true" [isCustomizableHiddenByDefault]="true">
      <ng-template pnTemplateHeader>Extra</ng-template>
    </pn-table-column>
    <pn-table-column field="card" viewMode="mobile"><ng-template pnTemplateHeader>Card</ng-template></pn-table-column>
  </pn-table>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class PeopleScreen {
  source?: GridDataSource<Row>;
  defaultSort?: SortDescriptor;
  pageSize = 3;
  pageIndex = 0;
  hidePager = false;
  filter = '';
  showsCity = false;
  hidesNote = false;
  readonly pages: PaginationFilter[] = [];
  readonly sorts: SortDescriptor[] = [];
  selected?: SelectionFilter;
  visible?: string[];
  @ViewChild(TableComponent) table!: TableComponent<Row>;
}

describe('TableComponent', () => {
  let fixture: ComponentFixture<PeopleScreen>;
  let screen: PeopleScreen;

  const page = () => fixture.nativeElement as HTMLElement;
  const texts = (selector: string) => [...page().querySelectorAll(selector)].map((element) => element.textContent!.trim());
  const names = () => texts('tbody tr').map((text) => text.replace('Person ', ''));
  const click = (selector: string, at = 0) => {
    page().querySelectorAll<HTMLElement>(selector)[at].click();
    return fixture.whenStable();
  };
  const goToPage = async (label: string) => click('.btn-paging', texts('.btn-paging').indexOf(label));
  const show = (change: Partial<PeopleScreen>) => {
    Object.assign(screen, change);
    fixture.changeDetectorRef.markForCheck();
    return fixture.whenStable();
  };

  beforeEach(async () => {
    localStorage.clear();
    vi.stubGlobal('innerWidth', 1400);
    vi.stubGlobal(
      'ResizeObserver',
      class {
        observe() {}
        disconnect() {}
      },
    );
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    fixture = TestBed.createComponent(PeopleScreen);
    screen = fixture.componentInstance;
    fixture.autoDetectChanges();
    await fixture.whenStable();
  });

  afterEach(() => vi.unstubAllGlobals());

  it('asks for another page when the server pages, and pages rows that are all here by itself', async () => {
    await show({ source: serverPage(1) });
    await goToPage('2');
    expect(screen.pages).toEqual([{ Page: 2, PageSize: 3 }]);

    await show({ source: { Data: rows(1, 8), Total: 8, ServerPaging: false } });
    await goToPage('3');
    expect(names()).toEqual(['7', '8']);
    expect(screen.pages).toHaveLength(1);
    await show({ source: { Data: rows(20, 8), Total: 8, ServerPaging: false, startsOver: true } });
    expect(names()).toEqual(['20', '21', '22']);
  });

  it('shows the page that the screen names of rows that are all here, and all of them without a pager', async () => {
    await show({ source: { Data: rows(1, 8), Total: 8, ServerPaging: false }, pageIndex: 3 });
    expect(names()).toEqual(['7', '8']);
    await show({ pageIndex: 2 });
    expect(names()).toEqual(['4', '5', '6']);
    await show({ pageSize: 2 });
    expect(names()).toEqual(['3', '4']);
    await show({ hidePager: true });
    expect(names()).toHaveLength(8);
  });

  it('keeps the page, and counts the whole result, when the server takes the paging over', async () => {
    await show({ source: { Data: rows(1, 2), Total: 2, ServerPaging: false } });
    await show({ source: serverPage(7), pageIndex: 3 });
    expect([names(), texts('.btn-paging.active'), screen.table.pager.length]).toEqual([['7', '8', '9'], ['3'], 120]);
  });

  it('keeps ticks by id while the person pages away and back, also after "select all"', async () => {
    await show({ source: serverPage(1) });
    await click('tbody input[type=checkbox]', 0);
    await show({ source: serverPage(4) });
    await show({ source: serverPage(1) });
    expect(screen.selected).toEqual({ selectAll: false, selectedOrExcludedIds: [1] });
    expect(screen.table.clientSelectedRows).toEqual([screen.source!.Data![0]]);

    await click('thead input[type=checkbox]');
    await click('tbody input[type=checkbox]', 2);
    await show({ source: serverPage(4) });
    await show({ source: serverPage(1) });
    expect(screen.selected).toEqual({ selectAll: true, selectedOrExcludedIds: [3] });
    expect(screen.source!.Data!.map((row) => screen.table.isSelected(row))).toEqual([true, true, false]);
    expect(screen.table.model.selectedCount).toBe(119);

    await click('thead input[type=checkbox]');
    expect(screen.selected).toEqual({ selectAll: false, selectedOrExcludedIds: [] });
  });

  it('begins at the top of another result, and stays in place when the same rows come anew', async () => {
    await show({ source: serverPage(1) });
    const body = page().querySelector('.pn-table-body')!;
    body.scrollTop = 50;
    await show({ source: serverPage(1) });
    expect(body.scrollTop).toBe(50);
    await show({ source: { ...serverPage(4), startsOver: true } });
    expect(body.scrollTop).toBe(0);
  });

  it('has nothing selected once each row of "select all" is unticked', async () => {
    await show({ source: { Data: rows(1, 2), Total: 2, ServerPaging: true } });
    await click('thead input[type=checkbox]');
    for (const at of [0, 1]) await click('tbody input[type=checkbox]', at);
    expect(screen.selected).toEqual({ selectAll: false, selectedOrExcludedIds: [] });
  });

  it('takes a deleted row out of the page, the total and the selection, and reloads from page 1 when none is left', async () => {
    await show({ source: serverPage(1) });
    await click('tbody input[type=checkbox]', 1);
    screen.table.removeRowFromGrid(2);
    await fixture.whenStable();
    expect(names()).toEqual(['1', '3']);
    expect(screen.table.model.totalCount).toBe(119);
    expect(screen.selected!.selectedOrExcludedIds).toEqual([]);
    expect(screen.pages).toEqual([]);

    screen.table.removeRowFromGrid(1);
    screen.table.removeRowFromGrid(3);
    expect(screen.pages).toEqual([{ Page: 1, PageSize: 3 }]);
  });

  it('sorts by a header: tells the screen, goes to the first page, and orders rows that are all here', async () => {
    const Data = [
      { Id: 1, Name: 'zoe' },
      { Id: 2, Name: 'Adam' },
      { Id: 3, Name: 'Émile' },
      { Id: 4, Name: 'bea' },
    ];
    await show({ source: { Data, Total: 4, ServerPaging: false } });
    await goToPage('2');
    await click('.mat-sort-header-container', 0);
    expect(names()).toEqual(['Adam', 'bea', 'Émile']);
    await click('.mat-sort-header-container', 0);
    expect(names()).toEqual(['zoe', 'Émile', 'bea']);
    expect(screen.sorts).toEqual([
      { Member: 'Name', SortDirection: SortDirection.Ascending },
      { Member: 'Name', SortDirection: SortDirection.Descending },
    ]);
    expect(screen.pages).toEqual([]);
  });

  it('marks the default order without asking for it or touching the rows', async () => {
    await show({ defaultSort: { Member: 'Name', SortDirection: SortDirection.Descending } });
    await show({ source: { Data: rows(1, 3), Total: 3, ServerPaging: false } });
    expect(page().querySelector('th[aria-sort=descending]')!.textContent).toContain('Name');
    expect(names()).toEqual(['1', '2', '3']);
    expect(screen.sorts).toEqual([]);
  });

  it('shows the columns that the screen declares, where it declares them, and those of a phone on a phone', async () => {
    await show({ source: serverPage(1) });
    expect(texts('th')).toEqual(['', 'Name', 'Note']);
    await show({ showsCity: true });
    expect(texts('th')).toEqual(['', 'Name', 'City', 'Note']);
    await show({ showsCity: false, hidesNote: true });
    expect(texts('th')).toEqual(['', 'Name']);

    vi.stubGlobal('innerWidth', 390);
    window.dispatchEvent(new Event('resize'));
    await show({ hidesNote: false });
    expect(texts('th')).toEqual(['Name', 'Note', 'Card']);
  });

  it('remembers which columns a person switched off and on', async () => {
    await show({ source: serverPage(1) });
    expect(screen.visible).toEqual(['Name', 'Note']);
    const [, note, extra] = screen.table.model.customizableColumns;
    screen.table.toggleColumn(note, new Event('click'));
    screen.table.toggleColumn(extra, new Event('click'));
    await show({});
    expect(texts('th')).toEqual(['', 'Name', 'Extra']);
    expect(screen.visible).toEqual(['Name', 'Extra']);

    fixture = TestBed.createComponent(PeopleScreen);
    fixture.autoDetectChanges();
    await fixture.whenStable();
    expect(texts('th')).toEqual(['', 'Name', 'Extra']);
  });

  it('says so when there is nothing to show, in the answer or under the filter', async () => {
    const nothing = () => !!page().querySelector('no-data-result');
    await show({ source: serverPage(1, 0) });
    expect(nothing()).toBe(true);
    await show({ source: { Data: rows(1, 3), Total: 3, ServerPaging: false }, filter: 'person 2' });
    expect([nothing(), names()]).toEqual([false, ['2']]);
    await show({ filter: 'nobody' });
    expect(nothing()).toBe(true);
  });
});
