import { readSheet } from 'read-excel-file/node';
import { BulkOperationType } from '@app/core/enums/enums';
import { roleAssignments, roles, users } from '../account/records';
import { groups, people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { followUps } from './records';

let service: RunningService;
let admin: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const list = async (filter: object = {}, client = admin) =>
  (await client.post('Core/FollowUp/List', { Page: 1, PageSize: 100, ...filter })).ResultData;
const deletion = (selection: object) => ({ BulkOperationDto: { OperationType: BulkOperationType.Delete, ...selection } });

test.each([
  ['nothing selected', { SelectAll: false, SelectedOrExcludedIds: [], ConfirmedCount: 0 }],
  ['more than was confirmed', { SelectAll: true, SelectedOrExcludedIds: [], ConfirmedCount: 3 }],
  ['no confirmed number', { SelectAll: true, SelectedOrExcludedIds: [] }],
])('a bulk deletion of %s deletes nothing', async (_, selection) => {
  const before = service.store.all(followUps).length;
  const { Type } = await admin.post('Core/FollowUp/BulkFollowUpsAction', deletion(selection));
  expect([Type, service.store.all(followUps).length]).toEqual(['error', before]);
});

test('a leader sees and changes the follow-ups of their own people only', async () => {
  const leader = await TestClient.signedIn(service, 'leader');
  const own = new Set<number>((await list({}, leader)).Data.map((row: { Id: number }) => row.Id));
  const other = service.store.find(followUps, (one) => !own.has(one.Id) && !one.IsDone)!;
  const sent = { ...other, Date: other.Date.slice(0, 10), Notes: 'Changed', SelectedMemberIds: [other.MemberId] };
  const before = JSON.stringify(service.store.all(followUps));
  await leader.fetch(`Core/FollowUp/UpdateIsDone/${other.Id}`, {});
  await leader.fetch('Core/FollowUp/Update', sent);
  await leader.fetch('Core/FollowUp/Create', sent);
  await leader.fetch(`Core/FollowUp/Delete?id=${other.Id}`);
  await leader.fetch('Core/FollowUp/BulkFollowUpsAction', deletion({ SelectedOrExcludedIds: [other.Id], ConfirmedCount: 1 }));
  expect(JSON.stringify(service.store.all(followUps))).toBe(before);
  expect((await leader.get(`Core/FollowUp/EditFollowUp?id=${other.Id}`)).Type).toBe('error');
  expect((await leader.post(`Core/FollowUp/UpdateIsDone/${[...own][0]}`, {})).Type).toBe('success');
  expect((await admin.post('Core/FollowUp/Update', sent)).Type).toBe('success');
});

describe('with a leader', () => {
  let leader: TestClient;
  let led: number[];
  const found = async (client: TestClient, criteria = {}) =>
    (await client.post<{ Data: { Id: number }[] }>('Core/Member/ListMembers', criteria)).Data.map(({ Id }) => Id);
  const personOf = (name: string) => service.store.find(users, ({ UserName }) => UserName === `${name}@demo.church`)!.MemberId;
  const add = (client: TestClient, SelectedMemberIds: number[], responsible: string, more = {}) =>
    client.post('Core/FollowUp/Create', { Date: '2026-06-10', FollowerId: personOf(responsible), SelectedMemberIds, ...more });

  beforeEach(async () => {
    service.store.removeWhere(followUps, () => true);
    leader = await TestClient.signedIn(service, 'leader');
    led = await found(leader);
  });

  test('what somebody who has left the office was still to do is found by their name', async () => {
    await add(admin, [led[0]], 'leader');
    const leaderId = personOf('leader');
    service.store.removeWhere(roleAssignments, ({ GroupIds }) => GroupIds.length > 0);
    const { ResponsibleList } = (await admin.get('Core/FollowUp/GetFollowUpFilter')).ResultData;
    expect(ResponsibleList.map(({ Key }: { Key: number }) => Key)).toContain(leaderId);
  });

  test("a colleague's follow-up of the leader's own people shows in no list, file or search", async () => {
    await add(admin, [led[0]], 'admin', { IsDone: true, Notes: 'In confidence' });
    await add(admin, [led[0]], 'leader', { Notes: 'For the leader' });
    const sheet = async (path: string, body = {}) => readSheet(Buffer.from(await (await leader.fetch(path, body)).arrayBuffer()));
    for (const answer of [
      await list({}, leader),
      await leader.get(`Core/FollowUp/ListFollowUpsForUser?memberId=${led[0]}`),
      await sheet(`Core/FollowUp/ExportMemberFollowUps/${led[0]}`),
      await sheet('Core/FollowUp/BulkFollowUpsAction', {
        BulkOperationDto: { OperationType: BulkOperationType.Export, SelectAll: true },
      }),
    ]) {
      expect(JSON.stringify(answer).match(/In confidence|For the leader/g)).toEqual(['For the leader']);
    }
    const isMissed = async (client: TestClient) =>
      (await found(client, { IsAdvancedSearch: true, DidntFollowedUpSince: 30 })).includes(led[0]);
    expect([await isMissed(admin), await isMissed(leader)]).toEqual([false, true]);
  });

  test('whoever hands over what the leader may not see is warned', async () => {
    const stranger = (await found(admin)).find((id) => !led.includes(id))!;
    expect((await add(admin, [led[0]], 'leader')).Type).toBe('success');
    expect(await add(admin, [led[0], stranger], 'leader')).toMatchObject({
      Type: 'success',
      Message: expect.stringMatching(/see: 1\.$/),
    });
  });

  test.each([
    ['a colleague who sees the person', true, 'success'],
    ['a colleague who does not, and is lost to both', false, 'error'],
  ])('the leader hands a visit to %s', async (_, isSeen, type) => {
    const { store } = service;
    const [mine, theirs] = ['leader', 'member'].map((name) =>
      store.find(roleAssignments, ({ UserId }) => store.get(users, UserId)!.MemberId === personOf(name))!,
    );
    store.save(roleAssignments, { ...theirs, RoleId: mine.RoleId, GroupIds: isSeen ? mine.GroupIds : [] });
    const role = store.get(roles, mine.RoleId)!;
    store.save(roles, { ...role, Permissions: { ...role.Permissions, followUp: ['readMine', 'add', 'edit'] } });
    // A new one is in nobody's list yet, so nobody loses it.
    expect((await add(leader, [led[0]], 'member', { IsDone: true })).Type).toBe('success');
    store.removeWhere(followUps, () => true);
    await add(admin, [led[0]], 'leader');
    const [given] = store.all(followUps);
    const sent = { ...given, Date: '2026-06-10', FollowerId: personOf('member'), SelectedMemberIds: [led[0]] };
    expect((await leader.post('Core/FollowUp/Update', sent)).Type).toBe(type);
    expect(store.get(followUps, given.Id)!.FollowerId).toBe(personOf(isSeen ? 'member' : 'leader'));
  });

  test('a refusal names the relative to leave out, and nobody else', async () => {
    const others = service.store.all(people).filter(({ Id, FamilyId }) => FamilyId && !led.includes(Id));
    const familyOf = (id: number) => service.store.get(people, id)!.FamilyId;
    const own = led.find((id) => others.some(({ FamilyId }) => FamilyId === familyOf(id)))!;
    const isNamed = async (isRelative: boolean) => {
      const { Id, Name } = others.find(({ FamilyId }) => (FamilyId === familyOf(own)) === isRelative)!;
      return (await add(leader, [own, Id], 'leader')).Message!.includes(Name.FirstName);
    };
    expect([await isNamed(true), await isNamed(false), service.store.all(followUps)]).toEqual([true, false, []]);
  });
});

test.each([
  [0, '2026-03-01'],
  [2, '2025-03-15'],
  [0, '2026-06-01'],
])('the statistics and the chart agree with the list (type %i, from %s)', async (Type, StartDate) => {
  const period = { StartDate, EndDate: '2026-06-30' };
  const MinistryId = service.store.all(followUps)[0].ChurchServiceId;
  const { Data } = (await admin.post('Core/Report/ListFollowupStatisticsGrid', { ...period, Type, MinistryId })).ResultData;
  expect(Data.length).toBe(service.store.all(groups).filter((one) => one.ChurchServiceId === MinistryId).length);
  expect(Data.some((row: { Done: number }) => row.Done > 0)).toBe(true);
  for (const row of Data) {
    const total = async (FollowUpStatus: number) =>
      (await list({ ...period, FollowUpType: Type, Groups: [row.Id], FollowUpStatus })).Total;
    const source = { ...period, Type, SourceType: 2, SourceId: row.Id };
    const counts: number[] = (await admin.post('Core/Report/ListDoneFollowupsStatistics', source)).ResultData.DoneFollowupsCount;
    expect([row.Followups, row.Done, row.NotDone]).toEqual([await total(-1), await total(1), await total(0)]);
    expect(counts.reduce((sum, count) => sum + count, 0)).toBe(row.Done);
  }
});

test('the report lists what the list calls done, and nobody on both of its sides', async () => {
  const report = async (FollowedUpOrNot: number) => {
    const filter = { FollowedUpOrNot, SelectedDuration: 3, Page: 1, PageSize: 100 };
    return (await admin.post<{ Data: { Id: number; MemberId: number }[] }>('Core/Report/ListFollowUps', filter)).Data;
  };
  const [missed, reached] = [await report(1), await report(2)];
  const { Data } = await list({ StartDate: '2026-05-11', FollowUpStatus: 1 });
  expect([missed.length > 0, reached.length > 0]).toEqual([true, true]);
  expect(reached.map(({ Id }) => Id)).toEqual(Data.map(({ Id }: { Id: number }) => Id));
  expect(missed.filter(({ MemberId }) => reached.some((row) => row.MemberId === MemberId))).toEqual([]);
});

test('a deleted action leaves its follow-ups without one', async () => {
  const { Id, ActionId } = service.store.find(followUps, (one) => !!one.ActionId)!;
  await admin.get(`Core/FollowUp/DeleteFollowUpAction?id=${ActionId}`);
  const { Model } = (await admin.get(`Core/FollowUp/EditFollowUp?id=${Id}`)).ResultData;
  expect([Model.ActionId, Object.keys(Model).length]).toEqual([null, 11]);
});
