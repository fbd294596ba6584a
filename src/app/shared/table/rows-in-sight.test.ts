import { NgZone } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { rowsInSightFirst } from './rows-in-sight';

const page = (length: number) => Array.from({ length }, (_, at) => at);

it('a long page comes in two steps, of which a newer page takes the second; where the person has scrolled it comes at once', async () => {
  const rows = new BehaviorSubject(page(50));
  let isScrolled = false;
  const drawn: number[] = [];
  rowsInSightFirst(rows, TestBed.inject(NgZone), () => isScrolled).subscribe(({ length }) => drawn.push(length));
  rows.next(page(40));
  await vi.waitFor(() => expect(drawn).toEqual([15, 15, 40]));
  isScrolled = true;
  rows.next(page(50));
  expect(drawn).toEqual([15, 15, 40, 50]);
});
