import { Gender } from '@app/core/enums/enums';
import { cleanPhoneNumber } from '@app/core/utilities/number.utility';
import { SpellingUtility, typedTest } from '@app/core/utilities/spelling.utility';
import type { AttendeeRow } from '@app/events';
import { attendeeKey } from '../records/attendee-key';
import type { QuickAttendanceFilter } from './quick-attendance-filter';

/** The values are the tabs' positions. */
export enum CheckInTab {
  all,
  absent,
  attended,
}

const spelling = new SpellingUtility();
const letters = new Intl.Collator();

/** A row with its texts as the search compares them. */
interface Entry {
  row: AttendeeRow;
  names: string;
  mobile: string;
}

/** The people of one occurrence. Sorting and cleaning are done once, so that a letter or a tap is one pass over them. */
export class AttendeeList {
  private readonly byKey: Map<string, AttendeeRow>;
  private readonly byName: Entry[];
  private chosen?: { filter: QuickAttendanceFilter; entries: Entry[] };
  private found?: { text: string; among: Entry[]; rows: AttendeeRow[] };

  constructor(readonly rows: AttendeeRow[] = []) {
    this.byKey = new Map(rows.map((row) => [attendeeKey(row), row]));
    this.byName = [...rows]
      .sort((a, b) => letters.compare(a.CleanedFullName, b.CleanedFullName))
      .map((row) => ({
        row,
        names: `${row.CleanedFullName}\n${row.FullName}`.toLowerCase(),
        mobile: cleanPhoneNumber(row.Mobile),
      }));
  }

  find(who: Parameters<typeof attendeeKey>[0]): AttendeeRow | undefined {
    return this.byKey.get(attendeeKey(who));
  }

  /** The person first, then their relatives on this list. */
  familyOf(row: AttendeeRow): AttendeeRow[] {
    return [row, ...(row.FamilyMembers ?? []).flatMap((relative) => this.find(relative) ?? [])];
  }

  /** A member's number, else digits that only one person's mobile holds. */
  findByNumber(text: string): AttendeeRow | undefined {
    const member = Number(text) > 0 ? this.find({ MemberId: Number(text) }) : undefined;
    const digits = cleanPhoneNumber(text);
    const byMobile = member || !digits ? [] : this.byName.filter(({ mobile }) => mobile.includes(digits));
    return member ?? (byMobile.length === 1 ? byMobile[0].row : undefined);
  }

  hasBooking(code: string): boolean {
    return this.rows.some(({ BookingId }) => BookingId && `b${BookingId}` === code);
  }

  setLastAttendance(row: AttendeeRow, moment: string): void {
    row.LastAttendanceDateString = moment;
    if (!this.chosen?.filter.orderByAlphabetical) this.chosen = undefined;
  }

  /** The counts follow the filter, not the search text. */
  view(tab: CheckInTab, filter: QuickAttendanceFilter, text: string) {
    const entries = this.entriesOf(filter);
    const rows = this.search(entries, text).filter(
      ({ IsAttended }) => tab !== (IsAttended ? CheckInTab.absent : CheckInTab.attended),
    );
    const attended = entries.reduce((count, { row }) => count + Number(row.IsAttended), 0);
    return { rows, attended, absent: entries.length - attended };
  }

  /** A check-in changes nothing by which somebody is found, so each text is searched for once. */
  private search(among: Entry[], text: string): AttendeeRow[] {
    if (this.found?.text === text && this.found.among === among) return this.found.rows;
    const placeOf = text ? searchFor(text) : () => 0;
    const byPlace: AttendeeRow[][] = [];
    for (const entry of among) {
      const place = placeOf(entry);
      if (place !== undefined) (byPlace[place] ??= []).push(entry.row);
    }
    const rows = byPlace.flat();
    this.found = { text, among, rows };
    return rows;
  }

  /** Who passes the filter, in its order. A changed filter is a new record. */
  private entriesOf(filter: QuickAttendanceFilter): Entry[] {
    if (this.chosen?.filter === filter) return this.chosen.entries;
    const { gender, SelectedGroupsId: groupIds } = filter;
    const entries = this.byName.filter(
      ({ row }) =>
        (gender.includes(Gender.All) || gender.includes(row.Gender)) &&
        (!groupIds.length || (row.MemberGroups ?? []).some((id) => groupIds.includes(Number(id)))),
    );
    if (!filter.orderByAlphabetical) {
      const times = new Map(entries.map(({ row }) => [row, Date.parse(row.LastAttendanceDateString ?? '') || 0]));
      entries.sort((a, b) => times.get(b.row)! - times.get(a.row)!);
    }
    this.chosen = { filter, entries };
    return entries;
  }
}

/** Who is found by a number has the place 0, a name the place at which the text stands in it, anybody else none. */
function searchFor(text: string): (entry: Entry) => number | undefined {
  const clean = spelling.sentenceCorrector(text);
  const isNamed = typedTest(clean);
  const [lower, digits] = [text.toLowerCase(), cleanPhoneNumber(clean)];
  const bookingId = Number(clean.replace(/^b/, '')) || NaN;
  return ({ row, names, mobile }) => {
    const place = row.CleanedFullName.indexOf(clean) + 1;
    if (place) return place;
    const hasNumber = row.BookingId === bookingId || (digits && mobile.includes(digits));
    return hasNumber || names.includes(lower) || isNamed(names) ? 0 : undefined;
  };
}
