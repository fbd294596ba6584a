import type { VolunteerRequestsDto } from '@app/volunteers/records/volunteer-records';
import { isInService } from '../admin/hierarchy';
import { churchServices } from '../admin/records';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { page } from '../framework/lists';
import { anyone, Controller, get, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { fullName } from '../people/names';
import { sentStatus } from './assigning.controller';
import { ownAssignments, requestsByOccurrence } from './own-requests';
import { mailedRequests, Volunteer, volunteers } from './records';
import { Roster } from './roster';

const NO_REQUEST: Text = {
  en: 'This volunteer request was not found. It may have been withdrawn.',
  ar: 'لم يتم العثور على دعوة الخدمة هذه. ربما تم سحبها.',
};

/** What volunteers do themselves, in the member area or from the link of a mail. */
export const answering: Controller = {
  GetUpcomingVolunteerRoles: get(signedIn, (call) => ownRequests(call, 'upcoming')),

  GetPastVolunteerRoles: get(signedIn, (call) => {
    const { Page, PageSize } = call.read(is.listRequest);
    return page(ownRequests(call, 'past').reverse(), { Page, PageSize });
  }),

  GetVolunteer: get(anyone, (call) => {
    const { volunteerId } = call.read(is.record({ volunteerId: is.key }));
    return linkedRequests(call, ({ LinkKey }) => LinkKey === volunteerId);
  }),

  GetVolunteerRoles: get(anyone, (call) => {
    const { volunteerEmailId, memberId } = call.read(is.record({ volunteerEmailId: is.key, memberId: is.key }));
    const mailed = call.store.find(
      mailedRequests,
      ({ MailKey, PersonKey }) => MailKey === volunteerEmailId && PersonKey === memberId,
    );
    return linkedRequests(call, ({ Id }) => !!mailed?.VolunteerIds.includes(Id));
  }),

  ChangeStatus: post(anyone, (call) => {
    const { VolunteerId, Status } = call.read(sentStatus);
    const volunteer = new Roster(call.store).all.find(({ AnswerNumber }) => AnswerNumber === VolunteerId);
    if (!volunteer || !isInService(call.store, volunteer.ChurchServiceId)) throw new Refusal(NO_REQUEST);
    call.store.save(volunteers, { ...volunteer, Status });
  }),
};

function ownRequests(call: Call, when: 'upcoming' | 'past') {
  const roster = new Roster(call.store);
  return requestsByOccurrence(roster, ownAssignments(call, roster, when));
}

function linkedRequests({ store }: Call, isLinked: (volunteer: Readonly<Volunteer>) => boolean): VolunteerRequestsDto {
  const roster = new Roster(store);
  const linked = roster.all.filter(isLinked);
  if (!linked.length || !isInService(store, linked[0].ChurchServiceId)) throw new Refusal(NO_REQUEST);
  return {
    MemberName: fullName(roster.personOf(linked[0]).Name, store.get(churchServices, linked[0].ChurchServiceId)!),
    ScheduleMemberVolunteers: requestsByOccurrence(roster, linked),
  };
}
