import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatPaginator, MatPaginatorIntl } from '@angular/material/paginator';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import { TablePaginatorLabels } from './table-paginator-labels';

/** This many pages have a button of their own at a time. */
const BLOCK = 4;

interface PageButton {
  label: string;
  target: number;
}

/** The kit's paginator with numbered pages: a block of four, and "..." to reach the blocks before and after. */
@Component({
  selector: 'pn-table-pager',
  imports: [IconComponent, MatButtonModule, TranslatePipe],
  templateUrl: './table-pager.component.html',
  styleUrl: './table-pager.component.scss',
  providers: [{ provide: MatPaginatorIntl, useClass: TablePaginatorLabels }],
  host: { '[class.pn-single-page]': 'getNumberOfPages() <= 1' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TablePagerComponent extends MatPaginator {
  get pageButtons(): PageButton[] {
    return pageButtons(this.pageIndex, this.getNumberOfPages());
  }

  goTo(pageIndex: number): void {
    const previousPageIndex = this.pageIndex;
    if (pageIndex === previousPageIndex) return;
    this.pageIndex = pageIndex;
    this.page.emit({ pageIndex, previousPageIndex, pageSize: this.pageSize, length: this.length });
  }
}

export function pageButtons(pageIndex: number, pageCount: number): PageButton[] {
  const start = Math.floor(pageIndex / BLOCK) * BLOCK;
  const end = Math.min(start + BLOCK, pageCount);
  const buttons = Array.from({ length: end - start }, (_, at) => ({ label: `${start + at + 1}`, target: start + at }));
  if (start > 0) buttons.unshift({ label: '...', target: start - 1 });
  if (end < pageCount) buttons.push({ label: '...', target: end });
  return buttons;
}
