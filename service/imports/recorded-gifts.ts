import { Constants } from '@app/core/constants/constants';
import { amountOf } from '../contributions/books';
import { batches, Gift, gifts } from '../contributions/records';
import { Call } from '../framework/call';
import type { PlannedGift } from './gift-plan';

const { Constructs, Permissions } = Constants.Security;

type Compared = Omit<PlannedGift, 'EnvelopeNumber'>;

const outline = ({ giver, Date, amount }: Compared) => [giver, Date, amount].join();
const details = (gift: Compared) => JSON.stringify([outline(gift), gift.fund, gift.MethodId, gift.CheckNo, gift.Note]);

/** The gifts in the books, so that a file that is corrected and uploaded again brings only what is still missing. */
export class RecordedGifts {
  private readonly outlines: Set<string>;
  private readonly unmatched: Map<string, Compared[]>;

  constructor(call: Call) {
    // Who may not read the books could otherwise ask them row by row what somebody gave.
    const mayRead = call.may(Constructs.Contributions, Permissions.Read);
    const isKnown = ({ BatchId }: Gift) => mayRead || call.store.get(batches, BatchId)?.ImportedBy === call.user.Id;
    const known = call
      .records(gifts)
      .filter(isKnown)
      .map((gift) => ({
        ...gift,
        giver: gift.MemberId,
        amount: amountOf(gift),
        fund: gift.Lines.map(({ FundId }) => FundId).join('+'),
      }));
    this.outlines = new Set(known.map(outline));
    this.unmatched = Map.groupBy(known, details);
  }

  /** A recorded gift answers for one row only: of three equal rows with two in the books, the third is new. */
  match(gift: PlannedGift): boolean {
    return !!this.unmatched.get(details({ ...gift, fund: String(gift.fund) }))?.pop();
  }

  hasSimilar(gift: PlannedGift): boolean {
    return this.outlines.has(outline(gift));
  }
}
