import { VolunteerStatus } from '@app/core/enums/enums';
import type {
  AssignVolunteerDto,
  VolunteerCandidateDto,
  VolunteerDto,
  VolunteerStatusDto,
} from '@app/volunteers/records/volunteer-records';
import { Refusal } from '../framework/answer';
import { Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { fullName } from '../people/names';
import { personChoice } from '../people/person-choice';
import { currentPeople } from '../people/scope';
import { searchTest } from '../people/search';
import { volunteerRow } from './occurrence.controller';
import { volunteers } from './records';
import { addVolunteer } from './roles';
import { Roster } from './roster';
import { coordinator, findScheduleRole, findVolunteer } from './scope';

const NOBODY_NEW: Text = {
  en: 'Please choose somebody who does not have this role yet.',
  ar: 'من فضلك اختر شخصًا ليس له هذا الدور بعد.',
};

const MOST_CANDIDATES = 50;
const byLetters = new Intl.Collator();

export const sentStatus = is.record({
  VolunteerId: is.id,
  Status: is.oneOf(VolunteerStatus),
} satisfies is.FieldsOf<VolunteerStatusDto>);

/** What staff do with the volunteers of an occurrence. */
export const assigning: Controller = {
  GetMembersToVolunteerAssignment: get(coordinator, (call): VolunteerCandidateDto[] => {
    const sent = call.read(is.record({ searchText: is.text(), scheduleVolunteerRoleId: is.id }));
    const { role } = findScheduleRole(call, sent.scheduleVolunteerRoleId);
    const roster = new Roster(call.store);
    const assigned = new Set(roster.inRole(role.Id).map(({ MemberId }) => MemberId));
    const hasName = searchTest(sent.searchText, call.churchService, () => false);
    return currentPeople(call.store, call.access!)
      .filter((person) => !assigned.has(person.Id) && hasName(person))
      .map(({ Id, Name }) => ({ MemberId: Id, MemberName: fullName(Name, call.churchService) }))
      .sort((a, b) => byLetters.compare(a.MemberName, b.MemberName))
      .slice(0, MOST_CANDIDATES)
      .map((one, _, all) => {
        // Father and son may have one name.
        const isNamesake = all.some((other) => other !== one && other.MemberName === one.MemberName);
        const { Value, Description } = personChoice(call, call.person(one.MemberId));
        return { ...one, MemberName: isNamesake ? Description : Value, IsConflicted: roster.isTaken(one.MemberId, role) };
      });
  }),

  AssignVolunteerToRole: post(coordinator, (call): VolunteerDto[] => {
    const { store } = call;
    const sent = call.read(
      is.record({ MembersIds: is.list(is.id), ScheduleEventVolunteerRoleId: is.id } satisfies is.FieldsOf<AssignVolunteerDto>),
    );
    const { role } = findScheduleRole(call, sent.ScheduleEventVolunteerRoleId);
    const assigned = new Set(new Roster(store).inRole(role.Id).map(({ MemberId }) => MemberId));
    const added = [...new Set(sent.MembersIds)]
      .filter((id) => !assigned.has(call.person(id).Id))
      .map((id) => addVolunteer(store, role, id));
    if (!added.length) throw new Refusal(NOBODY_NEW);
    const roster = new Roster(store);
    return added.map((volunteer) => volunteerRow(call, roster, volunteer));
  }),

  ChangeVolunteerStatus: post(coordinator, (call) => {
    const { VolunteerId, Status } = call.read(sentStatus);
    call.store.save(volunteers, { ...findVolunteer(call, VolunteerId), Status });
  }),

  DeleteVolunteer: post(coordinator, (call) => call.store.remove(volunteers, findVolunteer(call, call.id).Id)),
};
