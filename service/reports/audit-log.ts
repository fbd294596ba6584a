import { RoleType } from '@app/core/enums/enums';
import type { AuditLogFilterDto, AuditLogItem } from '@app/people/revisions/revision-records';
import { users } from '../account/records';
import { momentText } from '../framework/days';
import { Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { nameById } from '../people/names';
import { changesIn, RevisionAction, revisions } from '../people/revisions';
import { mayReport } from './report-links';
import { isWithin, newestFirst, pageOf } from './rows';

const actionNames: Record<RevisionAction, Text> = {
  create: { en: 'Add', ar: 'إضافة' },
  register: { en: 'Add', ar: 'إضافة' },
  profile: { en: 'Update', ar: 'تعديل' },
  check: { en: 'Update', ar: 'تعديل' },
  update: { en: 'Update', ar: 'تعديل' },
  bulkUpdate: { en: 'Bulk Update', ar: 'تعديل جماعي' },
  archive: { en: 'Archive', ar: 'أرشفة' },
  delete: { en: 'Delete', ar: 'حذف' },
  restore: { en: 'Restore', ar: 'استعادة' },
};

const sentFilter = is.record({ ...is.listFields, StartDate: is.day, EndDate: is.day, UserId: is.id } satisfies is.FieldsOf<
  AuditLogFilterDto,
  'IncludeAllLogs'
>);

/** Who changed people, and when. */
export const auditLogMethods: Controller = {
  // Super administrators are the staff of the hosted service; this one has none.
  InitLogsPage: get(mayReport, () => ({ IsSuperAdmin: false })),

  GetLogs: post(mayReport, (call) => {
    const request = call.read(sentFilter);
    const authorId = call.store.get(users, request.UserId)?.MemberId;
    const isLeader = call.access!.role.RoleType === RoleType.GroupLeader;
    const found = call
      .records(revisions)
      .filter(({ ChangedById }) => !request.UserId || ChangedById === authorId)
      .sort(newestFirst)
      .map((revision) => ({ revision, RevisionDate: momentText(new Date(revision.Date)) }))
      .filter(({ RevisionDate }) => isWithin(RevisionDate, request.StartDate, request.EndDate))
      .filter(({ revision }) => !isLeader || changesIn(call, revision.Id).length > 0);
    return pageOf(found, request, ({ revision: { Id, ChangedById, Action }, RevisionDate }): AuditLogItem => ({
      RevisionId: Id,
      RevisionDate,
      UserFullName: nameById(call, ChangedById),
      UserMemberId: call.findPerson(ChangedById)?.Id ?? 0,
      ActionName: call.say(actionNames[Action]),
    }));
  }),
};
