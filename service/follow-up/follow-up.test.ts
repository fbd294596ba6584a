import { BulkOperationType } from '@app/core/enums/enums';
import { groups } from '../people/records';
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

test.each([0, 2])('the statistics and the chart agree with the list (type %i)', async (Type) => {
  const period = { StartDate: '2026-03-01', EndDate: '2026-06-30' };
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
