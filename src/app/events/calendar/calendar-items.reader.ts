import { map, type Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { CalendarItem, CalendarItems } from '../records/calendar-item';

/** Reads a calendar's items from the address that its page gives, which may have a query of its own. */
export class CalendarItemsReader extends BaseApiService {
  private readonly method: string;
  private readonly query: Record<string, string>;

  constructor(actionUrl: string) {
    const [path, query] = actionUrl.split('?');
    const segments = path.split('/').filter(Boolean);
    super('CalendarItemsReader', segments.slice(0, -1).join('/'));
    this.method = segments.at(-1)!;
    this.query = Object.fromEntries(new URLSearchParams(query));
  }

  /** The items come without a result record around them. */
  read(start: string, end: string): Observable<CalendarItem[]> {
    return this.getResult(this.method, { ...this.query, start, end }, { displayBlockUI: false }).pipe(
      map((body) => (body as Partial<CalendarItems> | null)?.Data ?? []),
    );
  }
}
