import type { ParamMap, Params } from '@angular/router';
import dayjs from 'dayjs';
import { type PostsFilterDto, PostStatus } from '../post-records';

const PAGE_SIZE = 20;
const DAY = 'YYYY-MM-DD';

/** Staff begin with this month and the two before it; members see articles of any day. */
export function filterFromQuery(query: ParamMap, isMember: boolean, today = dayjs()): PostsFilterDto {
  const day = (key: string, usual: dayjs.Dayjs) => (isMember ? '' : (query.get(key) ?? usual.format(DAY)));
  return {
    FromDate: day('fromDate', today.startOf('month').subtract(2, 'month')),
    ToDate: day('toDate', today.endOf('month')),
    Page: 1,
    PageSize: PAGE_SIZE,
    Status: Number(query.get('status')) || PostStatus.All,
    SearchText: query.get('search') ?? '',
    CategoriesIds: (query.get('categoriesIds') ?? '').split(',').map(Number).filter(Boolean),
  };
}

/** An empty date stands in the address too: it is the choice of all days, where none means the usual ones. */
export function queryOf({ FromDate, ToDate, Status, SearchText, CategoriesIds }: PostsFilterDto, isMember: boolean): Params {
  return {
    fromDate: isMember ? null : FromDate,
    toDate: isMember ? null : ToDate,
    status: Status,
    search: SearchText,
    categoriesIds: CategoriesIds.join(),
  };
}
