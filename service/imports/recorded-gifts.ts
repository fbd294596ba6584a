import { Constants } from '@app/core/constants/constants';
import { amountOf } from '../contributions/books';
import { batches, Gift, gifts } from '../contributions/records';
import { Call } from '../framework/call';
import { nameKey } from './directory';
import { fundsIn, type PlannedGift } from './gift-plan';

const { Constructs, Permissions } = Constants.Security;

type Compared = Omit<PlannedGift, 'EnvelopeNumber'>;

const outline = ({ giver, Date, amount }: Compared) => [giver, Date, amount].join();
/** Where a corrected amount stands. */
const place = ({ giver, Date, fund, MethodId, CheckNo }: Compared) => JSON.stringify([giver, Date, `${fund}`, MethodId, CheckNo]);
const details = (gift: Compared) => JSON.stringify([outline(gift), gift.fund, gift.MethodId, gift.CheckNo, gift.Note]);

/** The gifts in the books, so that a file that is corrected and uploaded again brings only what is still missing. */
export class RecordedGifts {
  private readonly outlines: Set<string>;
  private readonly unmatched: Map<string, Compared[]>;
  /** The file's rows as far as it was read, and the gifts whose row stood there before. */
  private readonly rows = new Set<string>();
  private readonly repeated = new Set<PlannedGift>();
  private left?: Map<string, number>;

  constructor(call: Call) {
    // Who may not read the books could otherwise ask them row by row what somebody gave.
    const mayRead = call.may(Constructs.Contributions, Permissions.Read);
    const isKnown = ({ BatchId }: Gift) => mayRead || call.store.get(batches, BatchId)?.ImportedBy === call.user.Id;
    const known = call
      .records(gifts)
      .filter(isKnown)
      .map((gift) => ({
        ...gift,
        giver: gift.MemberId ?? (gift.Guest && nameKey(gift.Guest.Name)),
        amount: amountOf(gift),
        fund: fundsIn(gift.Lines),
      }));
    this.outlines = new Set(known.map(outline));
    this.unmatched = Map.groupBy(known, details);
  }

  /** A recorded gift answers for one row only: of three equal rows with two in the books, the third is new. A check comes once. */
  match(gift: PlannedGift, name: string): boolean {
    // Somebody whom the church doesn't know may be in the books as a guest.
    const giver = typeof gift.giver === 'string' ? nameKey(name) : gift.giver;
    const row = details({ ...gift, giver, fund: String(gift.fund) });
    if (this.rows.has(row)) this.repeated.add(gift);
    this.rows.add(row);
    // Other programs write 0 or a dash for cash.
    return !!this.unmatched.get(row)?.pop() || (/[1-9]/.test(gift.CheckNo) && this.repeated.has(gift));
  }

  /** After the last row: another amount in the books, in the place of this one, for which no row of the file answers. */
  replacedBy(gift: PlannedGift): number | undefined {
    if (!gift.giver) return undefined;
    this.left ??= new Map([...this.unmatched.values()].flat().map((one) => [place(one), one.amount]));
    return this.left.get(place(gift));
  }

  hasSimilar(gift: PlannedGift): boolean {
    return this.repeated.has(gift) || this.outlines.has(outline(gift));
  }
}
