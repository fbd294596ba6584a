import { Constants } from '@app/core/constants/constants';
import type { FollowUpActionVm } from '@app/follow-up/records/follow-up-records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { followUpActions, followUps } from './records';

const { Constructs, Permissions } = Constants.Security;
const mayEditActions = may(Constructs.FollowUp, Permissions.editActions);

const sentAction = is.record({ Id: is.id, Name: is.text() });

const texts = {
  saved: { en: 'The action was saved.', ar: 'تم حفظ الإجراء.' },
  deleted: { en: 'The action was deleted.', ar: 'تم حذف الإجراء.' },
  noName: { en: 'The action needs a name.', ar: 'يجب إدخال اسم للإجراء.' },
  exists: { en: 'An action with this name already exists.', ar: 'يوجد إجراء بهذا الاسم بالفعل.' },
} satisfies Record<string, Text>;

export const actionMethods: Controller = {
  IsFollowUpActionNameExist: post(mayEditActions, (call) => isTaken(call, call.read(sentAction))),

  CreateFollowUpAction: post(mayEditActions, (call) => {
    call.store.add(followUpActions, { ChurchServiceId: call.churchService.Id, Name: freeName(call, 0) });
    return new Success(actionList(call), { message: texts.saved });
  }),

  UpdateFollowupAction: post(mayEditActions, (call) => {
    const stored = call.record(followUpActions, call.read(sentAction).Id);
    call.store.save(followUpActions, { ...stored, Name: freeName(call, stored.Id) });
    return new Success(actionList(call), { message: texts.saved });
  }),

  DeleteFollowUpAction: get(mayEditActions, (call) => {
    const { Id } = call.record(followUpActions);
    call.store.remove(followUpActions, Id);
    for (const one of call.records(followUps)) if (one.ActionId === Id) call.store.save(followUps, { ...one, ActionId: null });
    return new Success(actionList(call), { message: texts.deleted });
  }),
};

export function actionList(call: Call): FollowUpActionVm[] {
  return call
    .records(followUpActions)
    .map(({ Id, Name }) => ({ Id, Name }))
    .sort((a, b) => a.Name.localeCompare(b.Name));
}

function isTaken(call: Call, { Id, Name }: FollowUpActionVm): boolean {
  return call.records(followUpActions).some((one) => one.Id !== Id && one.Name.toLowerCase() === Name.toLowerCase());
}

function freeName(call: Call, Id: number): string {
  const { Name } = call.read(sentAction);
  if (!Name) throw new Refusal(texts.noName);
  if (isTaken(call, { Id, Name })) throw new Refusal(texts.exists);
  return Name;
}
