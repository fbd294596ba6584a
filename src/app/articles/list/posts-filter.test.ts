import { convertToParamMap } from '@angular/router';
import dayjs from 'dayjs';
import { filterFromQuery } from './posts-filter';

test.each([
  [{}, false, { FromDate: '2025-11-01', ToDate: '2026-01-31', Status: 0, CategoriesIds: [] }],
  [
    { fromDate: '2020-02-03', status: '1', categoriesIds: '3,7' },
    false,
    { FromDate: '2020-02-03', Status: 1, CategoriesIds: [3, 7] },
  ],
  [{ fromDate: '', toDate: '2026-01-05' }, false, { FromDate: '', ToDate: '2026-01-05' }],
  [{ fromDate: '2020-02-03', categoriesIds: '' }, true, { FromDate: '', ToDate: '', CategoriesIds: [] }],
])('the address %j, as a member: %s', (query, isMember, expected) => {
  expect(filterFromQuery(convertToParamMap(query), isMember, dayjs('2026-01-19'))).toMatchObject(expected);
});
