import { Kind, Store, Stored } from '../framework/store';
import { Guest } from './records';

// What other areas hang on gifts and funds. Each fills in its part here.

/** A recurring giving, whose guest staff can turn into a person. */
export interface StandingGiving extends Stored {
  ChurchServiceId: number;
  MemberId: number | null;
  Guest: Guest | null;
}

export const recurringGivingKinds: Kind<StandingGiving>[] = [];

/** Each runs when a fund is deleted, for records that must name the fund that takes over. */
export const whenFundMoves: ((store: Store, fromFundId: number, toFundId: number) => void)[] = [];
