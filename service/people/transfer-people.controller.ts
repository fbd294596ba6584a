import { Constants } from '@app/core/constants/constants';
import type { InitTransferPeopleSetupVm, TransferPeopleSetupVm } from '@app/people/transfer/transfer-records';
import { accessTo, mayDo, servicesOf } from '../account/access';
import { accountOf, withDescendants } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { LIST_CHANGED } from '../framework/lists';
import { Controller, get, may, post } from '../framework/method';
import { personFields } from '../framework/person-fields';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { groupList } from './choice-lists';
import { addedTo, changePeople, movedTo } from './list-changes';
import { fullName } from './names';
import { Group, groups, people, Person } from './records';

const { Constructs, Permissions } = Constants.Security;

/** Whoever is in one group goes to another when the rules are run. */
interface TransferRule extends Stored {
  AccountId: number;
  FromChurchServiceId: number;
  FromGroupId: number;
  ToChurchServiceId: number;
  ToGroupId: number;
}

interface TransferRun extends Stored {
  AccountId: number;
  LastRunOn: string;
  MemberId: number;
}

const rules = kind<TransferRule>('transferRule');
const runs = kind<TransferRun>('transferRun');
personFields(runs, { MemberId: 'keep' });

const texts = {
  notPossible: { en: 'This transfer is not possible.', ar: 'لا يمكن إضافة هذا النقل.' },
  deleted: { en: 'The transfer was deleted.', ar: 'تم حذف النقل.' },
  done: { en: 'People moved: {count}.', ar: 'عدد الأشخاص الذين تم نقلهم: {count}.' },
} satisfies Record<string, Text>;

/** The rules that the user was asked about. */
const shownRules = is.partial({ RuleIds: is.ids });

const mayTransfer = may(Constructs.Groups, Permissions.Edit);

export const transferPeopleController: Controller = {
  InitTransferPeopleSetup: get(mayTransfer, (call): InitTransferPeopleSetupVm => ({
    MinistriesWithGroups: openServices(call).map(({ Id, Name }) => ({ Id, Name, Groups: groupList(call, Id) })),
  })),

  GetTransferPeopleSetup: get(mayTransfer, (call): TransferPeopleSetupVm => {
    const { store, churchService } = call;
    const run = store.all(runs).findLast((one) => one.AccountId === accountOf(store, churchService).Id);
    const person = run && store.get(people, run.MemberId);
    const place = (id: number) => ({ Key: id, Value: (store.get(churchServices, id) ?? store.get(groups, id))?.Name ?? '' });
    return {
      SetupGroupsList: ownRules(call).map((rule) => ({
        Id: rule.Id,
        FromChurchService: place(rule.FromChurchServiceId),
        FromGroup: place(rule.FromGroupId),
        ToChurchService: place(rule.ToChurchServiceId),
        ToGroup: place(rule.ToGroupId),
      })),
      LastRun: run && {
        LastRunOn: run.LastRunOn,
        LastRunBy: { Key: run.MemberId, Value: person ? fullName(person.Name, churchService) : '' },
      },
    };
  }),

  AddTransferPeopleSetupGroup: post(mayTransfer, (call) => {
    const { FromGroupId, ToGroupId } = call.read(is.record({ FromGroupId: is.id, ToGroupId: is.id }));
    const [from, to] = [openGroup(call, FromGroupId), openGroup(call, ToGroupId)];
    const pair = [from.Id, to.Id];
    const isKnown = ownRules(call).some((rule) => pair.includes(rule.FromGroupId) && pair.includes(rule.ToGroupId));
    if (from === to || isKnown) throw new Refusal(texts.notPossible);
    return call.store.add(rules, {
      AccountId: accountOf(call.store, call.churchService).Id,
      FromChurchServiceId: from.ChurchServiceId,
      FromGroupId: from.Id,
      ToChurchServiceId: to.ChurchServiceId,
      ToGroupId: to.Id,
    }).Id;
  }),

  DeleteTransferPeopleSetupGroup: post(mayTransfer, (call) => {
    const rule = ownRules(call).find((one) => one.Id === call.id);
    if (!rule) throw new NotAllowed();
    call.store.remove(rules, rule.Id);
    return new Success(true, { message: texts.deleted });
  }),

  /** Everybody moves one step, even when one rule's destination is another rule's source. */
  RunTransferPeopleSetup: post(mayTransfer, (call) => {
    const { store, churchService, user } = call;
    const toRun = ownRules(call);
    const { RuleIds } = call.read(shownRules);
    if (RuleIds && String(RuleIds.toSorted()) !== String(toRun.map(({ Id }) => Id).toSorted())) throw new Refusal(LIST_CHANGED);
    const rulesFor = (person: Readonly<Person>) => toRun.filter((rule) => person.GroupIds.includes(rule.FromGroupId));
    const moving = store.all(people).filter((person) => !person.IsDeleted && rulesFor(person).length > 0);
    const changes = (person: Readonly<Person>) => {
      const steps = rulesFor(person);
      const left = steps.map((rule) => rule.FromGroupId);
      const withoutGroups = { ...person, GroupIds: person.GroupIds.filter((id) => !left.includes(id)) };
      return steps.reduce((moved, rule) => ({ ...moved, ...movedBy(call, moved, rule) }), withoutGroups);
    };
    store.add(runs, {
      AccountId: accountOf(store, churchService).Id,
      LastRunOn: momentText(call.now),
      MemberId: user.MemberId,
    });
    return changePeople(call, moving, 'update', changes, texts.done);
  }),
};

/** The rules between groups that still exist and that the user may change. */
function ownRules(call: Call): Readonly<TransferRule>[] {
  const open = openGroupIds(call);
  return call.store.all(rules).filter((rule) => open.includes(rule.FromGroupId) && open.includes(rule.ToGroupId));
}

function movedBy(call: Call, person: Readonly<Person>, rule: Readonly<TransferRule>): Partial<Person> {
  const [from, to] = [rule.FromChurchServiceId, rule.ToChurchServiceId].map((id) => call.store.get(churchServices, id)!);
  // Who goes from the church's group to one of a ministry doesn't leave the church, and so none of its other ministries.
  const isInward = withDescendants(call.store, from).some(({ Id }) => Id === to.Id);
  return isInward ? addedTo(call, person, to, [rule.ToGroupId]) : movedTo(call, person, from, to, [rule.ToGroupId]);
}

/** The church services of the account whose groups the user may change. */
function openServices({ store, churchService, user }: Call): Readonly<ChurchService>[] {
  const ofAccount = withDescendants(store, accountOf(store, churchService));
  return servicesOf(store, user)
    .filter((service) => ofAccount.includes(service))
    .filter((service) => mayDo(accessTo(store, user, service, false)!.role, Constructs.Groups, Permissions.Edit));
}

function openGroupIds(call: Call): number[] {
  return openServices(call).flatMap((service) => groupList(call, service.Id).map(({ Key }) => Key));
}

function openGroup(call: Call, id: number): Readonly<Group> {
  if (!openGroupIds(call).includes(id)) throw new NotAllowed();
  return call.store.get(groups, id)!;
}
