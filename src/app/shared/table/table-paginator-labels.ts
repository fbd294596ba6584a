import { inject, Injectable } from '@angular/core';
import { MatPaginatorIntl } from '@angular/material/paginator';
import { TranslateService } from '@app/core/translate/translate.service';

/** The pager's texts in the person's language. */
@Injectable()
export class TablePaginatorLabels extends MatPaginatorIntl {
  private readonly translate = inject(TranslateService);

  override firstPageLabel = this.translate.instant('table.firstPage');
  override previousPageLabel = this.translate.instant('table.previousPage');
  override nextPageLabel = this.translate.instant('table.nextPage');
  override lastPageLabel = this.translate.instant('table.lastPage');

  override getRangeLabel = (page: number, pageSize: number, length: number): string => {
    if (!length || !pageSize) return this.translate.instant('table.zeroItems', { length });
    if (length < pageSize) return this.translate.instant('table.itemsCount', { length });
    const start = page * pageSize;
    const endIndex = start < length ? Math.min(start + pageSize, length) : start + pageSize;
    return this.translate.instant('table.displayedItems', { startIndex: start + 1, endIndex, length });
  };
}
