import { Years } from '@app/core/constants/limits';
import { FrequencyType } from '@app/core/enums/enums';
import { Bare } from '../framework/answer';
import { dayText } from '../framework/days';
import { Controllers, get, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { currentPeople } from '../people/scope';
import { ratePoints } from './rates';
import { mayReport, reportLinks } from './report-links';

const sentRateFilter = is.record({
  year: is.integer(Years.minYear, 9999),
  month: is.integer(1, 12),
  newMembersRateFilter: is.oneOf(FrequencyType, FrequencyType.Monthly),
});

export const reportControllers: Controllers = {
  'Core/Report': {
    GetReportsLinks: get(signedIn, reportLinks),

    NewMembersRateRead: get(mayReport, (call) => {
      const { year, month, newMembersRateFilter: frequency } = call.read(sentRateFilter);
      const joined = currentPeople(call.store, call.access!).map(({ CreatedOn, Gender }) => ({
        day: dayText(new Date(CreatedOn)),
        gender: Gender,
      }));
      return new Bare(ratePoints(call, { frequency, year, month }, joined));
    }),
  },
};
