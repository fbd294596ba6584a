import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, FamilySearchType, SortDirection } from '@app/core/enums/enums';
import { FollowUpFilterDto, FollowUpFilterVm, FollowUpStatus } from '@app/follow-up/records/follow-up-records';
import { isMessageOperation, recipientsAnswer } from '../communication/recipients';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { LIST_CHANGED, page, selected } from '../framework/lists';
import { Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { groupList } from '../people/choice-lists';
import { readableFields } from '../people/member-fields';
import { nameById } from '../people/names';
import { searchTest } from '../people/search';
import { actionList } from './actions';
import { FollowUp, followUps } from './records';
import { byStart, followUpsFile, listRows, responsibleList, typeList, withAll } from './rows';
import { liesBetween, mayReadSome, personOf, visibleFollowUps } from './scope';

const { Constructs, Permissions } = Constants.Security;
const { Page, PageSize, Sort, SearchText, SelectAll, SelectedOrExcludedIds, ConfirmedCount } = is.listFields;

const sentFilter = is.record({
  StartDate: is.day,
  EndDate: is.day,
  SearchText,
  FollowUpType: is.id,
  FollowUpStatus: is.oneOf(FollowUpStatus, FollowUpStatus.All),
  Groups: is.ids,
  FollowerMemberId: is.id,
  FollowupActionId: is.id,
  Sort,
} satisfies is.FieldsOf<FollowUpFilterDto, is.Paging | 'BulkOperationDto' | 'IsAdvancedSearch'>);

const sentOperation = is.record({
  BulkOperationDto: is.record({
    OperationType: is.oneOf(BulkOperationType),
    SelectAll,
    SelectedOrExcludedIds,
    CommunicateWith: is.oneOf(FamilySearchType, FamilySearchType.All),
    ConfirmedCount,
  }),
});

const texts = {
  deleted: { en: 'Follow-ups deleted: {count}.', ar: 'عدد الافتقادات المحذوفة: {count}.' },
} satisfies Record<string, Text>;

export const listMethods: Controller = {
  GetFollowUpFilter: get(mayReadSome, (call): FollowUpFilterVm => ({
    FollowTypes: withAll(call, typeList(call)),
    FollowupActionsList: actionList(call),
    // What somebody who has left the office was to do is still to be found, and given to others.
    ResponsibleList: responsibleList(call, ...new Set(visibleFollowUps(call).map((one) => (one.IsDone ? null : one.FollowerId)))),
    GroupsList: groupList(call),
  })),

  List: post(mayReadSome, (call) => {
    const answer = page(inOrder(call, matching(call)), call.read(is.record({ Page, PageSize })));
    return { ...answer, Data: listRows(call, answer.Data) };
  }),

  BulkFollowUpsAction: post(mayReadSome, (call) => {
    const operation = call.read(sentOperation).BulkOperationDto;
    const { OperationType, ConfirmedCount } = operation;
    // Rows that were ticked one by one stay ticked through later searches.
    const chosen = inOrder(call, selected(operation.SelectAll ? matching(call) : visibleFollowUps(call), operation));
    if (isMessageOperation(OperationType)) {
      return recipientsAnswer(
        call,
        OperationType,
        chosen.map((one) => personOf(call, one)),
        operation.CommunicateWith,
      );
    }
    if (OperationType === BulkOperationType.Export) {
      if (!call.may(Constructs.Members, Permissions.Export)) throw new NotAllowed(true);
      return followUpsFile(call, chosen);
    }
    if (OperationType !== BulkOperationType.Delete || !call.may(Constructs.FollowUp, Permissions.Delete)) throw new NotAllowed();
    if (!chosen.length || chosen.length !== ConfirmedCount) throw new Refusal(LIST_CHANGED);
    for (const { Id } of chosen) call.store.remove(followUps, Id);
    return new Success(true, { message: texts.deleted, values: { count: chosen.length } });
  }),
};

function matching(call: Call): Readonly<FollowUp>[] {
  const filter = call.read(sentFilter);
  const isFound = searchTest(filter.SearchText, call.churchService, readableFields(call));
  const groups = new Set(filter.Groups);
  return visibleFollowUps(call).filter(
    (one) =>
      liesBetween(one, filter.StartDate, filter.EndDate) &&
      (!filter.FollowUpType || one.FollowTypeId === filter.FollowUpType) &&
      (filter.FollowUpStatus === FollowUpStatus.All || one.IsDone === (filter.FollowUpStatus === FollowUpStatus.Done)) &&
      (!filter.FollowerMemberId || one.FollowerId === filter.FollowerMemberId) &&
      (!filter.FollowupActionId || one.ActionId === filter.FollowupActionId) &&
      (!groups.size || personOf(call, one).GroupIds.some((id) => groups.has(id))) &&
      isFound(personOf(call, one)),
  );
}

/** Sorts the stored records, so that only one page of them has to be written out as rows. */
function inOrder(call: Call, found: Readonly<FollowUp>[]): Readonly<FollowUp>[] {
  const order = call.read(sentFilter).Sort;
  const sign = order?.SortDirection === SortDirection.Ascending ? 1 : -1;
  if (order?.Member !== 'MemberFullName') return found.sort((a, b) => sign * byStart(a, b));
  const { compare } = new Intl.Collator();
  const named = [...new Set(found.map((one) => one.MemberId))].map((id) => ({ id, name: nameById(call, id) }));
  const ranks = new Map(named.sort((a, b) => compare(a.name, b.name)).map(({ id }, rank) => [id, rank]));
  return found.sort((a, b) => sign * (ranks.get(a.MemberId)! - ranks.get(b.MemberId)!) || byStart(b, a));
}
