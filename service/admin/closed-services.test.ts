import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, EventPrivacy } from '@app/core/enums/enums';
import { users } from '../account/records';
import { posts } from '../articles/records';
import { isPublic } from '../articles/scope';
import { textCredits } from '../communication/text-credit';
import { DEMO_PASSWORD } from '../demo/accounts';
import { candidates, electionChurches, nominations } from '../elections/records';
import { BOARD_SIZE } from '../elections/rules';
import { churchEvents } from '../events/records';
import { followUpActions } from '../follow-up/records';
import { forms } from '../forms/records';
import { job } from '../framework/jobs';
import { sentMessages } from '../framework/outbox';
import { people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { churchServices } from './records';

const { Constructs } = Constants.Security;

let service: RunningService;
let admin: TestClient;
const youth = () => service.store.find(churchServices, ({ Name }) => Name === 'Youth Ministry')!;

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const deleteMinistry = (id: number) => admin.post('Account/DeleteMinistry', { MinistryIdScrambled: id });
const switchOff = async (id: number) => {
  const FeaturesOff = [Constructs.ScheduleDates, Constructs.Forms, Constructs.Posts];
  service.store.save(churchServices, { ...service.store.get(churchServices, id)!, FeaturesOff });
  return { Type: 'success' };
};
const cancelAccount = () => admin.post('Account/CancelAccount', { Password: DEMO_PASSWORD });

it.each([
  ['a deleted ministry', deleteMinistry, 0],
  ['a cancelled account', cancelAccount, 0],
  ['features that are switched off', switchOff, 1],
])('the public links of %s end with it, and the timed work of whatever is gone', async (_, close, charges) => {
  const { store } = service;
  const churchService = youth();
  const own = { ChurchServiceId: churchService.Id, ScrambledId: 'youthlink' };
  const post = store.add(posts, { ...store.find(posts, isPublic)!, ...own });
  store.add(forms, { ...store.find(forms, ({ Name }) => Name === 'Visitor Card')!, ...own });
  const weekly = store.find(churchEvents, ({ Name }) => Name === 'Sunday Service')!;
  const event = store.add(churchEvents, { ...weekly, ...own, Privacy: EventPrivacy.Public });
  const charge = vi.fn();
  job('chargeOfTest', charge).schedule({ store, churchService }, new Date('2026-06-11T06:00'), {});

  const visitor = TestClient.visitor(service);
  const shown = async () => {
    const answers = [
      [post.Title, await visitor.fetch('Public/Post/Get?postScrambledId=youthlink')],
      ['How did you hear of us?', await visitor.fetch('Core/Form/GetFormData?scrambledId=youthlink')],
      [
        event.Name,
        await visitor.fetch(`Member/Event/CreateScheduleBeforeBooking?eventId=${event.Id}&scheduleDate=2026-06-14`, {}),
      ],
    ] as const;
    return Promise.all(answers.map(async ([name, answer]) => [answer.status, (await answer.text()).includes(name)]));
  };
  expect(await shown()).toEqual(Array(3).fill([200, true]));
  expect((await close(churchService.Id)).Type).toBe('success');
  expect(await shown()).toEqual(Array(3).fill([200, false]));
  await service.moveClock('2026-06-12T09:00');
  expect(charge).toHaveBeenCalledTimes(charges);
});

it('the texts for later of a deleted church are not sent, and what they cost is back in its own account, once', async () => {
  const { store } = service;
  const mark = store.find(churchServices, ({ Name }) => Name === 'St. Mark')!;
  const MemberId = store.find(people, ({ HomeChurchId, Mobile }) => HomeChurchId === mark.Id && !!Mobile)!.Id;
  const credit = () => store.all(textCredits).map(({ AccountId, SmsCredit }) => [AccountId, SmsCredit]);
  const text = { Message: 'Tomorrow at nine', SelectedIds: [{ MemberId }], IsScheduled: true, SendDate: '2026-06-11T14:00' };
  await admin.post(`${mark.Id}/Core/Communication/SendSms`, text);
  expect(credit()).toEqual([[mark.ParentId, 49_999]]);
  // The administrator works in another account just now.
  for (const outcome of ['success', 'error']) expect((await deleteMinistry(mark.Id)).Type).toBe(outcome);
  await service.moveClock('2026-06-12T09:00');
  expect([credit(), sentMessages(store, { channel: 'text' })]).toEqual([[[mark.ParentId, 50_000]], []]);
});

it('an election that was planned in a ministry goes on without it, and who was deleted there is erased in time', async () => {
  const { store } = service;
  const { Id, ParentId } = youth();
  const stages = ['NominationStart', 'NominationEnd', 'VetNomineesStart', 'VetNomineesEnd', 'DisplayNomineesStart'];
  const dates = [...stages, 'DisplayNomineesEnd', 'Election', 'Result'].map((day, at) => [`${day}Date`, `2026-06-${10 + at}`]);
  const election = { Name: 'Council', ...Object.fromEntries(dates), ChurchAdmins: [] };
  expect((await admin.post(`${Id}/Core/Election/SaveElection`, election)).Type).toBe('success');
  const held = store.all(electionChurches).at(-1)!;
  const members = store.all(people).filter((one) => one.HomeChurchId === ParentId && !one.IsArchived);
  const paper = { ElectionId: held.ElectionId, ElectionChurchId: held.Id, UserId: null, ChosenIds: [members[0].Id] };
  for (const { Id: MemberId } of members.slice(0, BOARD_SIZE)) store.add(nominations, { ...paper, MemberId });
  const gone = store.find(people, ({ ChurchServiceIds }) => ChurchServiceIds.includes(Id))!.Id;
  const deletion = { OperationType: BulkOperationType.Delete, SelectedOrExcludedIds: [gone] };
  expect((await admin.post(`${Id}/Core/Member/ListMembers`, deletion)).Type).toBe('success');

  expect((await deleteMinistry(Id)).Type).toBe('success');
  await service.moveClock('2026-06-12T09:00');
  expect(store.all(candidates).at(-1)).toMatchObject({ ElectionChurchId: held.Id, MemberId: members[0].Id });
  expect(store.get(people, gone)).toBeDefined();
  await service.moveClock('2026-07-12T09:00');
  expect(store.get(people, gone)).toBeUndefined();
});

it('the settings page of a deleted ministry does not overwrite its church', async () => {
  const { Id, ParentId } = youth();
  const { ResultData } = await admin.get(`${Id}/Core/Settings/GetChurchServiceSetting`);
  await deleteMinistry(Id);
  expect((await admin.post(`${Id}/Core/Settings/Update`, ResultData)).Type).toBe('error');
  expect(service.store.get(churchServices, ParentId)!.Name).toBe('Grace Church');
});

test.each([
  ['St. Mark', ['St. Mark'], 'Diocese of Riverside'],
  ['St. Mark', ['St. Mark', 'St. Mary'], 'St. Mary'],
  ['Youth Ministry', ['Youth Ministry', 'Grace Church'], 'Grace Church'],
])('the follow-ups of the people of %s, who belong to %s, go to %s when it is deleted', async (name, belongsTo, heir) => {
  const { store } = service;
  const idOf = (place: string) => store.find(churchServices, ({ Name }) => Name === place)!.Id;
  const person = store.find(people, ({ ChurchServiceIds }) => ChurchServiceIds.includes(idOf(heir)))!;
  const [HomeChurchId] = belongsTo.map(idOf);
  store.save(people, { ...person, ChurchServiceIds: belongsTo.map(idOf), HomeChurchId, GroupIds: [] });
  const at = `${idOf(name)}/Core/FollowUp`;
  await admin.post(`${at}/CreateFollowUpAction`, { Name: 'Bring a meal' });
  const ActionId = store.all(followUpActions).at(-1)!.Id;
  const sent = { Date: '2026-06-20', FollowerId: store.find(users, ({ UserName }) => UserName.startsWith('admin'))!.MemberId };
  await admin.post(`${at}/Create`, { ...sent, ActionId, Notes: 'Has a new knee', SelectedMemberIds: [person.Id] });

  expect((await deleteMinistry(idOf(name))).Type).toBe('success');
  const { ResultData: left } = await admin.get(`${idOf(heir)}/Core/FollowUp/ListFollowUpsForUser?memberId=${person.Id}`);
  expect(left).toContainEqual(expect.objectContaining({ Notes: 'Has a new knee', Action: 'Bring a meal' }));
  const { Id } = left.find(({ Notes }: { Notes: string }) => Notes === 'Has a new knee');
  const { ResultData: opened } = await admin.get(`${idOf(heir)}/Core/FollowUp/EditFollowUp?id=${Id}`);
  expect((await admin.post(`${idOf(heir)}/Core/FollowUp/Update`, { ...opened.Model, Date: '2026-06-21' })).Type).toBe('success');
});
