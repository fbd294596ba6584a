import { Constants } from '@app/core/constants/constants';
import { DateFormatMode } from '@app/core/enums/enums';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

let service: RunningService;
let admin: TestClient;
let youthId: string;

beforeAll(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  const { ResultData } = await admin.get('Account/GetAllUserChurchServices');
  youthId = ResultData.ChurchServicesInfo[0].ChildrenChurchServices[0].ChurchServiceId;
});
afterAll(() => service.stop());

it.each(['leader', 'member'] as const)('a %s neither edits nor deletes a ministry', async (who) => {
  const client = await TestClient.signedIn(service, who);
  await client.fetch('Account/AddUpdateMinistry', { MinistryId: youthId, MinistryName: 'Taken over' });
  await client.fetch('Account/DeleteMinistry', { MinistryIdScrambled: youthId });
  const { ResultData } = await admin.get(`Account/EditMinistry?ministryId=${youthId}`);
  expect(ResultData.Model.MinistryName).toBe('Youth Ministry');
});

it('a church that corrects its country to Egypt writes dates as they are written there', async () => {
  const settings = async () => (await admin.get('Core/Settings/GetChurchServiceSetting')).ResultData;
  const before = await settings();
  expect(before.DateFormatMode).toBe(DateFormatMode.UsaFormat);
  const CountryId = Constants.Address.egyptCountryId;
  const correct = {
    'Core/Settings/Update': { ...before, CountryId },
    'Account/AddUpdateSubChurch': { ...before, CountryId, ScrambledChurchId: String(before.Id) },
  };
  for (const [method, record] of Object.entries(correct)) {
    await admin.post('Core/Settings/Update', before);
    // Two who correct it at once, or a second press.
    for (const _ of [1, 2]) expect((await admin.post(method, record)).Type).toBe('success');
    expect((await settings()).DateFormatMode).toBe(DateFormatMode.OutsideUsaFormat);
  }
});

it('a deleted ministry can no longer be reached', async () => {
  const deleted = await admin.post('Account/DeleteMinistry', { MinistryIdScrambled: youthId });
  expect(deleted.Type).toBe('success');
  for (const path of [
    `Account/EditMinistry?ministryId=${youthId}`,
    `${youthId}/Core/Settings/GetChurchServiceSetting`,
    'Account/GetAllUserChurchServices',
  ])
    expect(await (await admin.fetch(path)).text()).not.toContain('Youth Ministry');
});
