import type { VolunteersSheetFilterDto, VolunteersSheetScheduleDto } from '@app/volunteers/records/volunteer-records';
import { occurrencesOf } from '../events/occurrences';
import { findEvent, staffSees } from '../events/scope';
import { sentRange } from '../events/sent-range';
import { Download } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { momentCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { fullName } from '../people/names';
import { scheduleRoles } from './records';
import { rolesOfEvent } from './roles';
import { isServing, Roster } from './roster';

const FILE_NAME: Text = { en: 'Volunteer Sheet', ar: 'كشف المتطوعين' };
const HEADINGS: Text[] = [
  { en: 'Date', ar: 'التاريخ' },
  { en: 'Role', ar: 'الدور', as: 'Role of a volunteer' },
  { en: 'Needed Volunteers', ar: 'المتطوعون المطلوبون' },
  { en: 'Volunteer', ar: 'المتطوع' },
];

const sentFilter = is.record({ EventId: is.id, Start: is.day, End: is.day } satisfies is.FieldsOf<VolunteersSheetFilterDto>);

/** The sheet says who will be there, so it leaves out those who have refused. */
export function sheetOf(call: Call): VolunteersSheetScheduleDto[] {
  const { store } = call;
  const { EventId, Start, End } = call.read(sentFilter);
  const event = findEvent(call, EventId, staffSees);
  const { from, to } = sentRange(Start, End);
  const [roles, roster] = [rolesOfEvent(store, event.Id), new Roster(store)];
  const copies = new Map(store.all(scheduleRoles).map((copy) => [`${copy.ScheduleId}/${copy.RoleId}`, copy]));
  return occurrencesOf(store, event, from, to).map(({ schedule, StartsOn }) => ({
    ScheduleId: schedule?.Id ?? 0,
    ScheduleDate: StartsOn,
    Roles: roles.map(({ Id, Name, Count }) => {
      const copy = copies.get(`${schedule?.Id}/${Id}`);
      const Volunteers = (copy ? roster.inRole(copy.Id) : [])
        .filter(isServing)
        .map((one) => ({ Id: one.Id, MemberName: fullName(roster.personOf(one).Name, call.churchService) }));
      return { Id, Name, Count: copy?.Count ?? Count, Volunteers };
    }),
  }));
}

/** A line for each volunteer, and one without a name for a role that nobody has. */
export function sheetFile(call: Call): Download {
  const rows = sheetOf(call).flatMap(({ ScheduleDate, Roles }) =>
    Roles.flatMap(({ Name, Count, Volunteers }) => {
      const names = Volunteers?.length ? Volunteers.map(({ MemberName }) => MemberName) : [null];
      return names.map((name) => [momentCell(ScheduleDate), Name, Count || null, name]);
    }),
  );
  return spreadsheet(call, FILE_NAME, [HEADINGS.map((heading) => call.say(heading)), ...rows]);
}
