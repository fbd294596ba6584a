import { Gender } from '@app/core/enums/enums';
import { cleanPhoneNumber } from '@app/core/utilities/number.utility';
import { SpellingUtility } from '@app/core/utilities/spelling.utility';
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

/** The people of one occurrence. Sorting and cleaning are done once, so that a letter in the search only filters. */
export class AttendeeList {
  private readonly byKey: Map<string, AttendeeRow>;
  private readonly byName: AttendeeRow[];
  private readonly searched: Map<AttendeeRow, { names: string; mobile: string }>;

  constructor(readonly rows: AttendeeRow[] = []) {
    this.byKey = new Map(rows.map((row) => [attendeeKey(row), row]));
    this.byName = [...rows].sort((a, b) => letters.compare(a.CleanedFullName, b.CleanedFullName));
    this.searched = new Map(
      rows.map((row) => [
        row,
        {
          names: `${row.CleanedFullName}\n${row.FullName}`.toLowerCase(),
          mobile: row.Mobile ? cleanPhoneNumber(row.Mobile) : '',
        },
      ]),
    );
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
    const byMobile = this.rows.filter((row) => digits && this.searched.get(row)!.mobile.includes(digits));
    return member ?? (byMobile.length === 1 ? byMobile[0] : undefined);
  }

  /** The counts follow the filter, not the search text. */
  view(tab: CheckInTab, filter: QuickAttendanceFilter, text: string) {
    const { gender, SelectedGroupsId: groupIds } = filter;
    const filtered = this.byName.filter(
      (row) =>
        (gender.includes(Gender.All) || gender.includes(row.Gender)) &&
        (!groupIds.length || row.MemberGroups.some((id) => groupIds.includes(Number(id)))),
    );
    const attended = filtered.filter((row) => row.IsAttended).length;
    const rows = filtered.filter((row) => tab === CheckInTab.all || row.IsAttended === (tab === CheckInTab.attended));
    if (!filter.orderByAlphabetical) rows.sort(latestFirst);
    return { rows: text ? this.matching(rows, text) : rows, attended, absent: filtered.length - attended };
  }

  /** Who is found by a number comes first, then the names by where the text stands in them. */
  private matching(rows: AttendeeRow[], text: string): AttendeeRow[] {
    const clean = spelling.sentenceCorrector(text);
    const [lower, digits] = [text.toLowerCase(), cleanPhoneNumber(clean)];
    const bookingId = Number(text.replace(/^b/, ''));
    return rows
      .filter((row) => {
        const { names, mobile } = this.searched.get(row)!;
        const hasNumber = (digits && mobile.includes(digits)) || (row.BookingId && row.BookingId === bookingId);
        return hasNumber || names.includes(clean) || names.includes(lower);
      })
      .map((row) => ({ row, place: row.CleanedFullName.indexOf(clean) }))
      .sort((a, b) => a.place - b.place)
      .map(({ row }) => row);
  }
}

function latestFirst(a: AttendeeRow, b: AttendeeRow): number {
  const [one, other] = [a.LastAttendanceDateString ?? '', b.LastAttendanceDateString ?? ''];
  return Number(one < other) - Number(one > other);
}
