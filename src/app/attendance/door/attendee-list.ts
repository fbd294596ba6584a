import { Gender } from '@app/core/enums/enums';
import { cleanPhoneNumber } from '@app/core/utilities/number.utility';
import { SpellingUtility, typedTest } from '@app/core/utilities/spelling.utility';
import type { AttendeeRow } from '@app/events';
import { attendeeKey } from '../records/attendee-key';
import type { QuickAttendanceFilter } from './quick-attendance-filter';

/** The values are the positions of the tabs. */
export enum CheckInTab {
  all,
  absent,
  attended,
}

const spelling = new SpellingUtility();
const letters = new Intl.Collator();

/** A row, with its names and mobile number in the form that the search compares. */
interface Entry {
  row: AttendeeRow;
  names: string;
  mobile: string;
}

/** The people of one occurrence. They are sorted once, and their texts prepared, so that each search is quick. */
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

  /** The person, followed by those of their relatives who are on this list. */
  familyOf(row: AttendeeRow): AttendeeRow[] {
    return [row, ...(row.FamilyMembers ?? []).flatMap((relative) => this.find(relative) ?? [])];
  }

  /** Finds a person by member number, or by digits that occur in only one person's mobile number. */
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

  /** The rows to show, and the numbers of people who are there and absent. The numbers ignore the search text. */
  view(tab: CheckInTab, filter: QuickAttendanceFilter, text: string) {
    const entries = this.entriesOf(filter);
    const rows = this.search(entries, text).filter(
      ({ IsAttended }) => tab !== (IsAttended ? CheckInTab.absent : CheckInTab.attended),
    );
    const attended = entries.reduce((count, { row }) => count + Number(row.IsAttended), 0);
    return { rows, attended, absent: entries.length - attended };
  }

  /** Keeps the last result: a check-in redraws the list, but changes nothing that the search compares. */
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

  /** The people who pass the filter, in its order. Computed again for a new filter, or when a check-in changes the order. */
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

/**
 * Returns a function that ranks a person for the search text: 0 when a number or another spelling matches, else the position of
 * the text in the name, counted from 1. Undefined means that the person isn't found.
 */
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
