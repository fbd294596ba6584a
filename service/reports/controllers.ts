import { Years } from '@app/core/constants/limits';
import { FrequencyType, Gender, MemberReportType } from '@app/core/enums/enums';
import { Bare, NotAllowed } from '../framework/answer';
import { Call } from '../framework/call';
import { dayText } from '../framework/days';
import { Controllers, get, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { readableFields } from '../people/member-fields';
import { peopleList } from '../people/people-list';
import { currentPeople } from '../people/scope';
import { accessReportMethods } from './access-report';
import { auditLogMethods } from './audit-log';
import { ANNIVERSARY, BIRTHDAY, celebrating, celebrationList } from './celebrations';
import { countMethods } from './counts';
import { familyMethods } from './families';
import { archivedPeople, formerPeopleMethods } from './former-people';
import { ratePoints } from './rates';
import { registrationReportMethods } from './registration-report';
import { mayReport, mayReportArchived, mayReportBirthdays, reportLinks } from './report-links';

const sentRateFilter = is.record({
  year: is.integer(Years.minYear, 9999),
  month: is.integer(1, 12),
  newMembersRateFilter: is.oneOf(FrequencyType, FrequencyType.Monthly),
});

const sentReportType = is.record({ MemberReportType: is.oneOf(MemberReportType, MemberReportType.Birthday) });

export const reportControllers: Controllers = {
  'Core/AuditLogs': auditLogMethods,
  'Core/Report': {
    ...countMethods,
    ...familyMethods,
    ...formerPeopleMethods,
    ...accessReportMethods,
    ...registrationReportMethods,

    ListMemberBirthday: celebrationList(BIRTHDAY),
    ListMemberMarriage: celebrationList(ANNIVERSARY),
    MemberReportActions: { ...peopleList(peopleOfReport), right: mayReportBirthdays },

    GetReportsLinks: get(signedIn, reportLinks),

    NewMembersRateRead: get(mayReport, (call) => {
      const { year, month, newMembersRateFilter: frequency } = call.read(sentRateFilter);
      const hasGender = readableFields(call)('Gender');
      const joined = currentPeople(call.store, call.access!).map((person) => ({
        day: dayText(new Date(person.CreatedOn)),
        gender: hasGender ? person.Gender : Gender.Unknown,
      }));
      return new Bare(ratePoints(call, { frequency, year, month }, joined));
    }),
  },
};

/** Whom "everybody" means in a bulk action under a report. */
function peopleOfReport(call: Call) {
  const { MemberReportType: type } = call.read(sentReportType);
  if (type !== MemberReportType.Archived) return celebrating(call, type === MemberReportType.Marriage ? ANNIVERSARY : BIRTHDAY);
  if (!mayReportArchived(call)) throw new NotAllowed();
  return archivedPeople(call);
}
