import { Gender } from '@app/core/enums/enums';

export interface QuickAttendanceFilter {
  gender: Gender[];
  /** When false, the list is sorted by the last attendance. */
  orderByAlphabetical: boolean;
  showAlphabets: boolean;
  SelectedGroupsId: number[];
}

export const defaultFilter = (): QuickAttendanceFilter => ({
  gender: [Gender.All],
  orderByAlphabetical: true,
  showAlphabets: true,
  SelectedGroupsId: [],
});

export function isDefaultFilter({
  gender,
  orderByAlphabetical,
  showAlphabets,
  SelectedGroupsId,
}: QuickAttendanceFilter): boolean {
  return orderByAlphabetical && showAlphabets && gender.includes(Gender.All) && !SelectedGroupsId.length;
}

/** Repairs a stored filter, which may come from an older version or name only groups that this occurrence doesn't have. */
export function repairedFilter(stored: Partial<QuickAttendanceFilter>, groupIds: number[]): QuickAttendanceFilter {
  const selected = Array.isArray(stored.SelectedGroupsId) ? stored.SelectedGroupsId.map(Number) : [];
  return {
    gender: Array.isArray(stored.gender) && stored.gender.length ? stored.gender : [Gender.All],
    orderByAlphabetical: stored.orderByAlphabetical !== false,
    showAlphabets: stored.showAlphabets !== false,
    SelectedGroupsId: selected.some((id) => id > 0 && groupIds.includes(id)) ? selected : [],
  };
}
