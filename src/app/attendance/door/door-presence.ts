import { DateUtility } from '@app/core/utilities/date.utility';
import type { AttendeeRow } from '@app/events';
import { attendeeKey } from '../records/attendee-key';
import type { AttendeeList } from './attendee-list';

export interface Change {
  row: AttendeeRow;
  type: 'in' | 'out';
  isOn: boolean;
  /** Without it, the time that is known holds, or else the current one. */
  date?: string | null;
}

/** A wanted change of a row: to be checked in or not, or checked out or not. */
export type RowChange = Pick<Change, 'row' | 'isOn'>;

type Presence = Pick<AttendeeRow, 'IsAttended' | 'CheckinDate' | 'CheckoutDate'>;

/** In milliseconds. A tap so soon after a change from another device was meant for what the row showed before it. */
const UNSEEN_FOR = 800;

const presenceOf = ({ IsAttended, CheckinDate, CheckoutDate }: Presence): Presence => ({ IsAttended, CheckinDate, CheckoutDate });
const isSo = (known: Presence, { type, isOn }: Change) => (type === 'in' ? known.IsAttended : !!known.CheckoutDate) === isOn;

function apply({ type, isOn, date }: Change, to: Presence): void {
  const now = new DateUtility().getDateTimeMomentFormat(new Date());
  if (type === 'out') to.CheckoutDate = isOn ? (date ?? to.CheckoutDate ?? now) : null;
  else if (isOn) Object.assign(to, { IsAttended: true, CheckinDate: date ?? (to.IsAttended ? to.CheckinDate : null) ?? now });
  else Object.assign(to, { IsAttended: false, CheckinDate: null, CheckoutDate: null });
}

/** A person's row shows what this device wishes until that is answered, and otherwise what the service is known to say. */
export class DoorPresence {
  /** What is known of the people whose row shows a wish. */
  private readonly known = new Map<string, Presence>();
  /** People of whom something was learnt since the list was asked for, which may be older. */
  readonly learntMeanwhile = new Set<string>();
  /** When another device's change came to show in a person's row or, behind a wish, was heard. */
  private readonly heardAt = new Map<string, number>();

  constructor(private readonly model: { list: AttendeeList }) {}

  wish(change: Change): void {
    const key = attendeeKey(change.row);
    this.known.set(key, this.known.get(key) ?? presenceOf(change.row));
    this.heardAt.delete(key);
    apply(change, change.row);
  }

  grant({ row }: Change): void {
    const key = attendeeKey(row);
    this.known.delete(key);
    this.heardAt.delete(key);
    this.learntMeanwhile.add(key);
  }

  /** The wish was refused or got no answer: the row shows what is known, and so what another device has done meanwhile. */
  drop({ row }: Change): void {
    const key = attendeeKey(row);
    Object.assign(this.model.list.find(row) ?? {}, this.known.get(key));
    this.known.delete(key);
    if (this.heardAt.has(key)) this.heardAt.set(key, Date.now());
  }

  /** Takes in what an answer says, or another device. This device's own changes are heard, too, and are no news. */
  learn(change: Change, isHeard = false): void {
    const key = attendeeKey(change.row);
    const known = this.known.get(key) ?? change.row;
    if (isHeard && !isSo(known, change)) this.heardAt.set(key, Date.now());
    apply(change, known);
    this.learntMeanwhile.add(key);
  }

  /** Corrects a loaded list where it is too old. What is news in it counts as heard from another device. */
  correct(rows: AttendeeRow[]): void {
    for (const row of rows) {
      const key = attendeeKey(row);
      const shown = this.model.list.find(row);
      if (!shown) continue;
      if (this.isBusy(row) || this.learntMeanwhile.has(key)) Object.assign(row, presenceOf(shown));
      else if (row.IsAttended !== shown.IsAttended || !row.CheckoutDate !== !shown.CheckoutDate)
        this.heardAt.set(key, Date.now());
    }
  }

  /** Tells whether a person's wish is still unanswered or, without a person, anybody's. */
  isBusy(row?: AttendeeRow): boolean {
    return row ? this.known.has(attendeeKey(row)) : this.known.size > 0;
  }

  isMade(change: Change): boolean {
    const row = this.model.list.find(change.row);
    return !!row && !this.isBusy(row) && isSo(row, change);
  }

  /**
   * False when it is made already, as for a relative whom another device has just checked in, or when the tap came too soon. Nor
   * does somebody leave who isn't there: the service would refuse the check-out of the whole family.
   */
  isOpen(change: Change): boolean {
    const { row, type } = change;
    const heardAt = this.heardAt.get(attendeeKey(row)) ?? 0;
    const isPossible = type === 'in' || row.IsAttended;
    return isPossible && !this.isBusy(row) && !isSo(row, change) && Date.now() - heardAt > UNSEEN_FOR;
  }
}
