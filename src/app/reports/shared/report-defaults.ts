import { Grid } from '@app/core/constants/limits';
import type { KeyValue } from '@app/core/data/key-value';
import { SortDirection } from '@app/core/enums/enums';
import type { TranslateService } from '@app/core/translate/translate.service';
import type { ConfirmDialogConfig } from '@app/shared/dialogs/dialog-configs';
import type { PaginationFilter, SortDescriptor } from '@app/shared/table/table-records';

export const FIRST_PAGE: Readonly<PaginationFilter> = { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop };

/** The order in which the entries of a log arrive. */
export const newestFirst = (Member = 'Date'): SortDescriptor => ({ Member, SortDirection: SortDirection.Descending });

export const RESTORE_QUESTION: ConfirmDialogConfig = {
  msgKey: 'archived.confirmRestoreMember',
  actionKey: 'archived.restore',
  actionClass: 'btn-primary',
};

/** The options of a select, from their values and the keys of their texts. */
export function choices(translate: TranslateService, options: [value: number, textKey: string][]): KeyValue<number, string>[] {
  return options.map(([Key, textKey]) => ({ Key, Value: translate.instant(textKey) }));
}
