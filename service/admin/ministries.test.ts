import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

let service: RunningService;
let admin: TestClient;

beforeAll(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterAll(() => service.stop());

const YOUTH = 2;

it.each(['leader', 'member'] as const)('a %s neither edits nor deletes a ministry', async (who) => {
  const client = await TestClient.signedIn(service, who);
  await client.fetch('1/Account/AddUpdateMinistry', { MinistryId: YOUTH, MinistryName: 'Taken over' });
  await client.fetch('1/Account/DeleteMinistry', { MinistryIdScrambled: String(YOUTH) });
  const { ResultData } = await admin.get(`1/Account/EditMinistry?ministryId=${YOUTH}`);
  expect(ResultData.Model.MinistryName).toBe('Youth Ministry');
});

it('a deleted ministry can no longer be reached', async () => {
  const deleted = await admin.post('1/Account/DeleteMinistry', { MinistryIdScrambled: String(YOUTH) });
  expect(deleted.Type).toBe('success');
  for (const path of [
    `1/Account/EditMinistry?ministryId=${YOUTH}`,
    `${YOUTH}/Core/Settings/GetChurchServiceSetting`,
    '1/Account/GetAllUserChurchServices',
  ])
    expect(await (await admin.fetch(path)).text()).not.toContain('Youth Ministry');
});
