import { Controllers } from '../framework/method';
import { batchKeeping, fundKeeping, methodKeeping } from './bookkeeping.controller';
import { giftEntry } from './entry.controller';
import { envelopeKeeping } from './envelope.controller';
import { guestConversion } from './guest.controller';
import { giftLists } from './list.controller';
import { statements } from './statement.controller';

export const contributionControllers: Controllers = {
  'Core/Contribution': {
    ...batchKeeping,
    ...envelopeKeeping,
    ...fundKeeping,
    ...giftEntry,
    ...giftLists,
    ...guestConversion,
    ...methodKeeping,
    ...statements,
  },
};
