import { RoleType } from '@app/core/enums/enums';
import { Choices, FollowUpListItem, FollowUpType } from '@app/follow-up/records/follow-up-records';
import { accessTo } from '../account/access';
import { roleAssignments, roles, users } from '../account/records';
import { spokenTime } from '../events/occurrence-card';
import { Download } from '../framework/answer';
import { Call } from '../framework/call';
import { dayCell, momentCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { nameById } from '../people/names';
import { personChoice } from '../people/person-choice';
import { people } from '../people/records';
import { shownPhoto } from '../shared/photo';
import { FollowUp, followUpActions } from './records';
import { personOf } from './scope';

const TYPES: Record<number, Text> = {
  [FollowUpType.Visit]: { en: 'Visit', ar: 'زيارة' },
  [FollowUpType.Phone]: { en: 'Phone', ar: 'مكالمة' },
  [FollowUpType.Message]: { en: 'Message', ar: 'رسالة' },
};

export const words = {
  all: { en: 'All', ar: 'الكل' },
  done: { en: 'Done', ar: 'تم' },
  pending: { en: 'Pending', ar: 'قيد الانتظار' },
  followUps: { en: 'Follow Ups', ar: 'الافتقادات' },
  name: { en: 'Name', ar: 'الاسم' },
  responsible: { en: 'Responsible', ar: 'الخادم المسؤول' },
  date: { en: 'Date', ar: 'التاريخ' },
  type: { en: 'Type', ar: 'النوع' },
  action: { en: 'Action', ar: 'الإجراء' },
  status: { en: 'Status', ar: 'الحالة' },
  notes: { en: 'Notes', ar: 'ملاحظات' },
} satisfies Record<string, Text>;

export function typeList(call: Call): Choices {
  return Object.entries(TYPES).map(([type, text]) => ({ Key: Number(type), Value: call.say(text) }));
}

/** For a filter. */
export function withAll(call: Call, choices: Choices): Choices {
  return [{ Key: 0, Value: call.say(words.all) }, ...choices];
}

/** The staff of the church service. Whoever is responsible already stays a choice after leaving it. */
export function responsibleList(call: Call, ...present: (number | null | undefined)[]): Choices {
  const { store, churchService } = call;
  const staffRoles = store
    .all(roleAssignments)
    .filter(({ RoleId }) => store.get(roles, RoleId)?.RoleType !== RoleType.MemberAccessRole);
  const ids = new Set(present.flatMap((id) => id || []));
  for (const userId of new Set(staffRoles.map(({ UserId }) => UserId))) {
    const user = store.get(users, userId);
    const access = user && accessTo(store, user, churchService, false);
    if (access && access.role.RoleType !== RoleType.MemberAccessRole) ids.add(user.MemberId);
  }
  const choice = (id: number) => {
    const person = store.get(people, id);
    return person ? personChoice(call, person) : { Key: id, Value: '' };
  };
  return [...ids].map(choice).sort((a, b) => a.Value.localeCompare(b.Value));
}

export const hasTime = ({ StartTime }: Readonly<FollowUp>): boolean => !StartTime.endsWith('T00:00');

/** Earliest first. */
export function byStart(a: Readonly<FollowUp>, b: Readonly<FollowUp>): number {
  return a.StartTime === b.StartTime ? a.Id - b.Id : a.StartTime < b.StartTime ? -1 : 1;
}

export function listRows(call: Call, shown: readonly Readonly<FollowUp>[]): FollowUpListItem[] {
  const showsPhoto = readableFields(call)('Photo');
  return shown.map((one) => ({
    Id: one.Id,
    MemberId: one.MemberId,
    MemberFullName: nameById(call, one.MemberId),
    PhotoPath: shownPhoto(showsPhoto ? personOf(call, one) : {}),
    Date: one.StartTime,
    // Writing a time is slow, and an export of thousands of rows doesn't ask for it.
    get StartTimeString() {
      return hasTime(one) ? spokenTime(call, one.StartTime) : '';
    },
    FollowerId: call.findPerson(one.FollowerId)?.Id ?? 0,
    FollowerFullName: nameById(call, one.FollowerId),
    FollowTypeType: TYPES[one.FollowTypeId] ? call.say(TYPES[one.FollowTypeId]) : '',
    Action: call.store.get(followUpActions, one.ActionId)?.Name ?? '',
    Notes: one.Notes,
    IsDone: one.IsDone,
    Status: call.say(one.IsDone ? words.done : words.pending),
    ChurchServiceName: call.churchService.Name,
  }));
}

export function followUpsFile(call: Call, shown: readonly Readonly<FollowUp>[]): Download {
  const { name, responsible, date, type, action, status, notes } = words;
  const rows = listRows(call, shown).map((row, at) => [
    row.MemberFullName,
    row.FollowerFullName,
    hasTime(shown[at]) ? momentCell(`${row.Date}:00`) : dayCell(row.Date),
    row.FollowTypeType,
    row.Action,
    row.Status,
    row.Notes,
  ]);
  return spreadsheet(call, words.followUps, [
    [name, responsible, date, type, action, status, notes].map((text) => call.say(text)),
    ...rows,
  ]);
}
