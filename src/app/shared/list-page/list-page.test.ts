import { provideHttpClient } from '@angular/common/http';
import { DestroyRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { BulkOperationType, SortDirection } from '@app/core/enums/enums';
import { GridDataSource } from '../table/table-records';
import { BulkOperationService } from './bulk-operation.service';
import { ListFilter, ListPage } from './list-page';

const answer = (ServerPaging: boolean, ...Data: string[]): GridDataSource<string> => ({ Data, Total: Data.length, ServerPaging });

describe('ListPage', () => {
  let answers: Subject<GridDataSource<string>>[];
  let asked: ListFilter[];
  let list: ListPage<ListFilter & { SearchText?: string }, string>;

  beforeEach(() => {
    answers = [];
    asked = [];
    list = new ListPage(TestBed.inject(DestroyRef), { Page: 1, PageSize: 20 }, (filter) => {
      asked.push({ ...filter });
      answers.push(new Subject());
      return answers.at(-1)!;
    });
  });

  it('shows the answer to the newest question only, and keeps the old rows when there is none', () => {
    list.loadFirstPage({ SearchText: 'a' });
    list.loadFirstPage({ SearchText: 'ab' });
    answers[1].next(answer(true, 'ab'));
    answers[0].next(answer(true, 'a'));
    expect(list.dataSource?.Data).toEqual(['ab']);
    list.load();
    answers[2].complete();
    expect(list.dataSource?.Data).toEqual(['ab']);
  });

  it('keeps what its rows were found by, whatever is chosen or asked for since', () => {
    list.loadFirstPage({ SearchText: 'a' });
    answers[0].next(answer(false, 'a'));
    list.filter.SearchText = 'b';
    expect(list.listedBy.SearchText).toBe('a');
    list.load();
    expect(list.listedBy.SearchText).toBe('a');
    answers[1].next(answer(false, 'b'));
    expect(list.listedBy.SearchText).toBe('b');
    list.sortChanged({ Member: 'Date' });
    expect(list.listedBy.Sort).toEqual({ Member: 'Date' });
  });

  it('goes back to the first page when its own page has lost its last row', () => {
    list.pageChanged({ Page: 3, PageSize: 20 });
    answers[0].next({ Data: [], Total: 40, ServerPaging: true });
    answers[1].next(answer(true, 'a'));
    expect([asked[1].Page, list.dataSource?.Data]).toEqual([1, ['a']]);
  });

  it('asks for another order only when the rows are not all here, and starts at page 1 with it', () => {
    const Sort = { Member: 'Date', SortDirection: SortDirection.Descending };
    list.pageChanged({ Page: 3, PageSize: 20 });
    answers[0].next(answer(false, 'a'));
    list.sortChanged(Sort);
    expect(asked).toHaveLength(1);
    const announced = new Subject<void>();
    list.reloadOn(announced);
    announced.next();
    expect(asked[1]).toEqual({ Page: 1, PageSize: 20, Sort });
    answers[1].next(answer(true, 'a'));
    list.sortChanged(Sort);
    expect(asked).toHaveLength(3);
  });
});

describe('BulkOperationService', () => {
  const nothing = { selectAll: false, selectedOrExcludedIds: [] };
  const { AddOrRemoveToGroups, CommunicateByEmail, Delete } = BulkOperationType;
  const allBut3 = { selectAll: true, selectedOrExcludedIds: [3], count: 2 };

  it.each([
    ['the rows that are here', { ...allBut3, ids: [1, 2] }, Delete, { SelectAll: false, SelectedOrExcludedIds: [1, 2] }],
    ['as many as were counted', allBut3, Delete, { SelectAll: true, SelectedOrExcludedIds: [3], ConfirmedCount: 2 }],
    ['the rows put into a group', { ...allBut3, ids: [1, 2] }, AddOrRemoveToGroups, { SelectedOrExcludedIds: [1, 2] }],
    // A group's leaders get what goes to all of it.
    ['everybody for a message', { ...allBut3, ids: [1, 2] }, CommunicateByEmail, { SelectAll: true, SelectedOrExcludedIds: [3] }],
  ])('"all" means %s', (_, selection, operation, expected) => {
    const service = TestBed.configureTestingModule({ providers: [provideHttpClient()] }).inject(BulkOperationService);
    expect(service.describe({}, selection, operation)).toMatchObject(expected);
  });

  it('covers the whole list when nothing is selected, unless the rows would be deleted', () => {
    const service = TestBed.configureTestingModule({ providers: [provideHttpClient()] }).inject(BulkOperationService);
    const filter = { SearchText: 'a', From: new Date(2024, 2, 5, 9, 30) };
    const request = service.describe(filter, nothing, BulkOperationType.Export, { data: 1 });
    expect(request).toMatchObject({ SearchText: 'a', From: '2024-03-05T09:30', SelectAll: true, ExtraInfo: '{"data":1}' });
    expect(filter.From).toBeInstanceOf(Date);
    expect(service.describe(filter, nothing, BulkOperationType.Delete).SelectAll).toBe(false);
  });
});
