import { Constants } from '@app/core/constants/constants';
import { Refusal, Success } from '../framework/answer';
import { Controller, may, post } from '../framework/method';
import { Text } from '../framework/text';
import { followUps } from './records';

const { Constructs, Permissions } = Constants.Security;

const NOT_FOUND: Text = { en: 'This follow-up was not found.', ar: 'لم يتم العثور على هذه المتابعة.' };
const DONE: Text = { en: 'The follow-up is done.', ar: 'تمت المتابعة.' };

export const followUpController: Controller = {
  UpdateIsDone: post(may(Constructs.FollowUp, Permissions.Edit), (call) => {
    const followUp = call.store.get(followUps, call.id);
    const mayEditAll = call.may(Constructs.FollowUp, Permissions.Read);
    const isOwn = followUp?.FollowerId === call.user.MemberId;
    if (followUp?.ChurchServiceId !== call.churchService.Id || !(isOwn || mayEditAll)) throw new Refusal(NOT_FOUND);
    call.store.save(followUps, { ...followUp, IsDone: true });
    return new Success(true, { message: DONE });
  }),
};
