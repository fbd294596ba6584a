import { Constants } from '@app/core/constants/constants';
import { FollowUpDto, FollowUpPageVm, FollowUpType } from '@app/follow-up/records/follow-up-records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, download, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { familiesOf } from '../people/family';
import { nameById } from '../people/names';
import { actionList } from './actions';
import { tellResponsible } from './notice';
import { FollowUp, followUpActions, followUps } from './records';
import { byStart, followUpsFile, listRows, responsibleList, typeList } from './rows';
import { mayReadSome, visibilityTest, visibleFollowUp, visibleFollowUps } from './scope';

const { Constructs, Permissions } = Constants.Security;
const mayAdd = may(Constructs.FollowUp, Permissions.Add);
const mayEdit = may(Constructs.FollowUp, Permissions.Edit);

const sentFollowUp = is.record({
  Id: is.id,
  Date: is.day,
  StartTime: is.dateTime,
  EndTime: is.dateTime,
  FollowTypeId: is.integer(0, FollowUpType.Message),
  FollowerId: is.id,
  ActionId: is.id,
  IsDone: is.flag,
  Notes: is.longText,
  SelectedMemberIds: is.ids,
} satisfies is.FieldsOf<FollowUpDto, 'MemberId'>);

const texts = {
  saved: { en: 'The follow-up was saved.', ar: 'تم حفظ الافتقاد.' },
  savedMany: { en: 'Follow-ups added: {count}.', ar: 'عدد الافتقادات المضافة: {count}.' },
  done: { en: 'The follow-up is done.', ar: 'تم الافتقاد.' },
  deleted: { en: 'The follow-up was deleted.', ar: 'تم حذف الافتقاد.' },
  nobody: { en: 'Please choose whom to follow up.', ar: 'من فضلك اختر من تريد افتقاده.' },
  noDay: { en: 'The follow-up needs a date.', ar: 'يجب إدخال تاريخ للافتقاد.' },
  noResponsible: { en: 'Please choose who is responsible.', ar: 'من فضلك اختر الخادم المسؤول.' },
  unseen: {
    en: 'Saved. Follow-ups that {name} is not allowed to see: {count}.',
    ar: 'تم الحفظ. عدد الافتقادات التي لا يُسمح لـ {name} برؤيتها: {count}.',
  },
  unseenByBoth: {
    en: 'Neither you nor {name} would see this follow-up. Please make somebody else responsible.',
    ar: 'لن يظهر هذا الافتقاد لك ولا لـ {name}. من فضلك اختر خادمًا مسؤولًا آخر.',
  },
  outOfReach: {
    en: 'Please leave out those whom you do not look after: {names}.',
    ar: 'من فضلك استبعد من ليسوا ضمن رعايتك: {names}.',
  },
} satisfies Record<string, Text>;

export const followUpController: Controller = {
  NewFollowUp: get(mayAdd, (call) => {
    const midnight = `${call.today}T00:00`;
    return pageOf(call, {
      Id: 0,
      MemberId: 0,
      Date: midnight,
      StartTime: midnight,
      EndTime: midnight,
      FollowTypeId: FollowUpType.Visit,
      FollowerId: call.user.MemberId,
      ActionId: null,
      IsDone: false,
      Notes: '',
      SelectedMemberIds: [],
    });
  }),
  EditFollowUp: get(mayReadSome, storedPage),
  ViewFollowUpDetails: get(mayReadSome, storedPage),

  Create: post(mayAdd, (call) => {
    const sent = call.read(sentFollowUp);
    const ids = new Set(sent.SelectedMemberIds);
    if (!ids.size) throw new Refusal(texts.nobody);
    const parts = {
      ...checkedParts(call, sent),
      ChurchServiceId: call.churchService.Id,
      CreatedById: call.user.MemberId,
      CreatedOn: call.now.toISOString(),
    };
    refuseRelativesOutOfReach(call, [...ids]);
    const added = [...ids].map((id) => call.store.add(followUps, { ...parts, MemberId: call.person(id).Id }));
    const message = ids.size > 1 ? texts.savedMany : texts.saved;
    return warningOf(call, tellResponsible(call, added)) ?? new Success(true, { message, values: { count: ids.size } });
  }),

  Update: post(mayEdit, (call) => {
    const sent = call.read(sentFollowUp);
    const stored = visibleFollowUp(call, sent.Id);
    const parts = checkedParts(call, sent, stored);
    change(call, stored, parts);
    const given = { ...stored, ...parts };
    const unseen = given.FollowerId === stored.FollowerId ? [] : tellResponsible(call, [given]);
    if (unseen.length && !visibilityTest(call, call.access!)(given))
      throw new Refusal(texts.unseenByBoth, { name: nameById(call, given.FollowerId) });
    return warningOf(call, unseen) ?? new Success(true, { message: texts.saved });
  }),

  UpdateIsDone: post(mayEdit, (call) => {
    change(call, visibleFollowUp(call), { IsDone: true });
    return new Success(true, { message: texts.done });
  }),

  Delete: get(may(Constructs.FollowUp, Permissions.Delete), (call) => {
    call.store.remove(followUps, visibleFollowUp(call).Id);
    return new Success(true, { message: texts.deleted });
  }),

  ListFollowUpsForUser: get(mayReadSome, (call) => listRows(call, ofPerson(call, call.number('memberId')))),
  IsMemberHasPendingFollowUps: get(mayReadSome, (call) => ofPerson(call, call.number('memberId')).some((one) => !one.IsDone)),
  ExportMemberFollowUps: download(mayReadSome, (call) => followUpsFile(call, ofPerson(call, call.id))),
};

/** Warns the caller of the open follow-ups among those that the responsible person may not see. */
function warningOf(call: Call, unseen: readonly Readonly<FollowUp>[]): Success | undefined {
  const [first, ...others] = unseen.filter(({ IsDone }) => !IsDone);
  const values = first && { count: others.length + 1, name: nameById(call, first.FollowerId) };
  return values && new Success(true, { message: texts.unseen, values });
}

/** A profile shows the whole family, also those whom the caller doesn't look after: the refusal says whom to leave out. */
function refuseRelativesOutOfReach(call: Call, ids: number[]): void {
  const beyond = new Set(ids.filter((id) => !call.findPerson(id)));
  if (!beyond.size) return;
  const familyIds = new Set(ids.flatMap((id) => call.findPerson(id)?.FamilyId ?? []));
  const relatives = [...familiesOf(call, familyIds).values()].flat().filter(({ Id }) => beyond.has(Id));
  if (relatives.length) throw new Refusal(texts.outOfReach, { names: relatives.map(({ Id }) => nameById(call, Id)).join(', ') });
}

/** Latest first. */
function ofPerson(call: Call, memberId: number): Readonly<FollowUp>[] {
  return visibleFollowUps(call)
    .filter((one) => one.MemberId === memberId)
    .sort((a, b) => byStart(b, a));
}

function pageOf(call: Call, Model: FollowUpDto): FollowUpPageVm {
  return {
    Model,
    LiteMembers: Model.SelectedMemberIds.map((Key) => ({ Key, Value: nameById(call, Key) })),
    LiteFollowers: responsibleList(call, Model.FollowerId),
    FollowUpTypes: typeList(call),
    FollowupActions: actionList(call),
    RecordInfoView: null,
  };
}

function storedPage(call: Call): FollowUpPageVm {
  const { ChurchServiceId: _, CreatedById, CreatedOn, LastModifiedById = 0, LastModifiedOn, ...fields } = visibleFollowUp(call);
  return {
    ...pageOf(call, { ...fields, SelectedMemberIds: [fields.MemberId] }),
    RecordInfoView: {
      CreatedOn,
      CreatedById,
      CreatedByNameFullName: nameById(call, CreatedById),
      LastModifiedOn: LastModifiedOn ?? null,
      LastModifiedById,
      LastModifiedByNameFullName: nameById(call, LastModifiedById),
    },
  };
}

function checkedParts(call: Call, sent: is.Output<typeof sentFollowUp>, stored?: Readonly<FollowUp>) {
  const { Date: day, FollowerId, FollowTypeId, ActionId, IsDone, Notes } = sent;
  if (!day) throw new Refusal(texts.noDay);
  if (!responsibleList(call, stored?.FollowerId).some(({ Key }) => Key === FollowerId)) throw new Refusal(texts.noResponsible);
  // The time pickers know nothing of the day that was chosen.
  const onThatDay = (moment: string | null) => `${day}T${moment?.slice(-8, -3) ?? '00:00'}`;
  return {
    Date: onThatDay(null),
    StartTime: onThatDay(sent.StartTime),
    EndTime: onThatDay(sent.EndTime),
    ActionId: ActionId ? call.record(followUpActions, ActionId).Id : null,
    FollowTypeId,
    FollowerId,
    IsDone,
    Notes,
  };
}

function change({ store, user, now }: Call, stored: Readonly<FollowUp>, parts: Partial<FollowUp>): void {
  store.save(followUps, { ...stored, ...parts, LastModifiedById: user.MemberId, LastModifiedOn: now.toISOString() });
}
