import { CalendarStorages } from '@app/core/constants/storage-keys';
import type { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';

/** The ids of the calendars that the staff's calendar shows; none until that page has been opened. */
export function storedCalendarFilter(storage: LocalStorageWrapper): number[] | undefined {
  const stored = storage.get<number[]>(CalendarStorages.calendarFilter, true);
  return Array.isArray(stored) ? stored : undefined;
}

export function storeCalendarFilter(storage: LocalStorageWrapper, ids: number[]): void {
  storage.set(CalendarStorages.calendarFilter, ids, true);
}
