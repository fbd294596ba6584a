import { CardAudience, CardType } from '@app/pages/cards/card-enums';
import type { CardChoice, PageCardVm } from '@app/pages/cards/card-records';
import { articleSource } from '../articles/card-source';
import { formSource } from '../forms/neighbours';
import type { Call } from '../framework/call';
import { eventSource } from './event-cards';

/** What an area offers to the cards that show one of its records. */
export interface CardSource {
  /** The church service's records that an administrator may put on a card. */
  choices(call: Call): CardChoice[];
  /** What the card shows of the record. Nothing when it is gone or not for this audience; the builder names none. */
  show(call: Call, id: number, audience?: CardAudience): Omit<PageCardVm, 'Model'> | undefined;
}

/** The field in which each such card names its record. */
export const SOURCE_IDS: Partial<Record<CardType, 'EventId' | 'FormId' | 'PostId'>> = {
  [CardType.Event]: 'EventId',
  [CardType.Form]: 'FormId',
  [CardType.Blog]: 'PostId',
};

/** A kind without a line offers nothing to choose. */
export const cardSources: Partial<Record<CardType, CardSource>> = {
  [CardType.Blog]: articleSource,
  [CardType.Event]: eventSource,
  [CardType.Form]: formSource,
};
