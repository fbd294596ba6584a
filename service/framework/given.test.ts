import { globSync, readFileSync } from 'node:fs';
import { ALWAYS_LISTS } from '@app/core/data/filled-answer';
import { emptyMember } from '@app/people/records/empty-member';
import { controllers } from '../controllers';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import answers from './answers.json';

/** What stands in for the provider of live data, and a feed that other programs read. */
const OWN = [
  'Core/Notification/Messages',
  'Core/Realtime/Children',
  'Core/Realtime/Read',
  'Core/Realtime/Write',
  'Public/Calendar/Feed',
];

/** What the client adds by itself, what it alone sends, and records that only share their name. */
const CLIENT_ONLY = [
  'AttendeeRow.Order',
  'CustomFieldAttachment.HasAttachment',
  'EnvelopeRow.EnvelopeNumber',
  'EventSession.MemberIsDeleted',
  'FieldConfigurationDto.Guid',
  'FieldConfigurationDto.IsDeleted',
  'Group.Key',
  'Group.Value',
  'PostVm.ServiceLogoPath',
  'PostVm.ServiceName',
  'SummaryLine.amount',
  'SummaryLine.description',
  'SummaryLine.fundId',
  'UserDto.OldPassword',
];

test('each other method is one that the hosted service has, too', () => {
  const all = Object.entries(controllers).flatMap(([address, methods]) =>
    Object.keys(methods).map((name) => `${address}/${name}`),
  );
  expect(all.filter((method) => !Object.hasOwn(answers.methods, method)).sort()).toEqual(OWN);
});

test('the client makes an empty list of null wherever an answer holds a list', () => {
  const [lists, others] = [new Set<string>(), new Set<string>()];
  JSON.stringify([answers.methods, answers.records].map(Object.values), (name, kind) => {
    if (kind !== 'number' && /\D/.test(name)) (Array.isArray(kind) ? lists : others).add(name);
    return kind;
  });
  // A person who comes without a list of groups goes back without one, and a gender is chosen once or several times.
  const keptNull = ['Gender', 'MemberFieldListValues', 'MemberGroups', 'SelectedGroups', 'SelectedGroupsIds'];
  const filled = [...lists].filter((name) => !others.has(name) && !keptNull.includes(name));
  expect([...ALWAYS_LISTS].sort()).toEqual(filled.sort());
});

test('what the person form reads comes from the service, or the next save would empty it', () => {
  const missing = Object.keys(emptyMember()).filter((field) => !Object.hasOwn(answers.records.MemberModel, field));
  // A new photo only goes the other way.
  expect(missing).toEqual(['PhotoFile']);
});

test("a field of any other client's record stands in answers.json, in the record of that name, or the next save would empty it", () => {
  const missing: string[] = [];
  for (const file of globSync('src/app/**/*.ts')) {
    const interfaces = readFileSync(file, 'utf8').matchAll(/^export interface (\w+)[^;{]*?\{\n(.*?)^\}/gms);
    for (const [, name, fields] of interfaces) {
      const given = (answers.records as Record<string, object>)[name];
      if (!given || '*' in given || name === 'MemberModel') continue;
      for (const [, field] of fields.matchAll(/^ {2}(\w+)\??:/gm)) if (!(field in given)) missing.push(`${name}.${field}`);
    }
  }
  expect(missing.sort()).toEqual(CLIENT_ONLY);
});

describe.each([false, true])('sparse: %s', (sparse) => {
  let service: RunningService;
  let admin: TestClient;
  beforeAll(async () => {
    service = await startForTest({ sparse });
    admin = await TestClient.signedIn(service, 'admin');
  });
  afterAll(() => service.stop());

  test('a person comes with the fields of the form, and not with all that is stored', async () => {
    const id = (await admin.post<{ Data: { Id: number }[] }>('Core/Member/ListMembers', {})).Data[0].Id;
    const { Model } = (await admin.get(`Core/Member/Edit?id=${id}`)).ResultData;
    expect(Model).toMatchObject({ Id: id, Name: expect.anything() });
    expect(Model).not.toHaveProperty('AccountId');
  });

  test('a church service is found by the id that it goes by', async () => {
    const { CurrentChurchServiceId: id } = (await admin.get('Account/GetUserStateVm')).ResultData.CurrentUserSettings;
    expect(/^\d+$/.test(id)).toBe(!sparse);
    expect((await admin.get(`${id}/Core/Group/List`)).ResultData.DataSource.Total).toBeGreaterThan(0);
  });
});
