import type { GivingPaymentMethod } from '@app/core/enums/enums';
import type { ContributionMethodType } from '@app/giving/contributions/records/enums';
import { holdsMoney } from '../admin/held-money';
import { churchServices } from '../admin/records';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';
import { fullName } from '../people/names';
import { people } from '../people/records';

interface OfChurchService extends Stored {
  ChurchServiceId: number;
}

export interface Fund extends OfChurchService {
  Name: string;
  /** The church's own number or code. */
  Number: string;
  IsTaxDeductible: boolean;
  IsDefault: boolean;
}

export interface PaymentMethod extends OfChurchService {
  Name: string;
  /** 0 for the church's own methods; the others are built in and can't be changed. */
  MethodType: ContributionMethodType | 0;
}

export interface Batch extends OfChurchService {
  /** Counts from 1 in each church service. */
  Number: number;
  Name: string;
  Date: string;
  IsClosed: boolean;
  /** Holds a day's online gifts; the entry form never starts in one. */
  IsOnline: boolean;
  /** The user whose file its gifts came from. */
  ImportedBy?: number;
}

export interface GiftLine {
  FundId: number;
  Amount: number;
}

/** What is known of a giver who is no person of the church. */
export interface Guest {
  Name: string;
  Email: string;
  Mobile?: string;
}

export interface Gift extends OfChurchService {
  BatchId: number;
  /** "YYYY-MM-DD". */
  Date: string;
  /** At least one, and one for each fund; none once the giver's bank has refused them. */
  Lines: GiftLine[];
  RefusedLines?: GiftLine[];
  MethodId: number;
  /** A gift with neither a person nor a guest is anonymous. */
  MemberId: number | null;
  Guest: Guest | null;
  /** The number that the giver was entered by, or 0. */
  EnvelopeNumber: number;
  CheckNo: string;
  Note: string;
  /** Set for online gifts only. */
  GivingPaymentMethod: GivingPaymentMethod | null;
  /** The recurring giving that made the gift, or 0. */
  RecurringId: number;
}

export const LARGEST_ENVELOPE = 999_999_999;

export interface Envelope extends OfChurchService {
  MemberId: number;
  EnvelopeNumber: number;
}

/** A church's own wording of the statement; without one the built-in wording holds. */
export interface StatementWording extends OfChurchService {
  Template: string;
}

export const funds = kind<Fund>('fund');
export const paymentMethods = kind<PaymentMethod>('contributionMethod');
export const batches = kind<Batch>('batch');
export const gifts = kind<Gift>('gift');
holdsMoney((store, id) => !!store.find(gifts, ({ ChurchServiceId }) => ChurchServiceId === id));
personFields(
  gifts,
  { MemberId: 'clear' },
  {
    // Books and statements still say who gave.
    erased: (gift, id, store) => {
      if (gift.MemberId !== id) return undefined;
      const Name = fullName(store.get(people, id)!.Name, store.get(churchServices, gift.ChurchServiceId)!);
      return { ...gift, Guest: { Name, Email: '' } };
    },
  },
);
export const envelopes = kind<Envelope>('envelope');
personFields(envelopes, { MemberId: 'remove' });
export const statementWordings = kind<StatementWording>('statementWording');
