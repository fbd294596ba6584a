import { roles } from '../account/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

let service: RunningService;
let admin: TestClient;
beforeAll(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterAll(() => service.stop());

type Answer = Record<string, any>;

test.each<[string, string, string, (answer: Answer) => unknown, string, RegExp]>([
  [
    'the thanks for a registration',
    'Core/MemberAccessSettings/GetChurchServiceSetting',
    'Core/MemberAccessSettings/Update',
    ({ Model }) => Model,
    'RegisterThanksTemplate',
    /Thank you, \[FIRST_NAME\]/,
  ],
  [
    'the receipt of a gift',
    'Giving/GetOnlineGivingSettings',
    'Giving/UpdateOnlineGivingSettings',
    ({ Model }) => ({ ...Model, SenderEmail: 'gifts@example.org' }),
    'EmailTemplate',
    /Thank you for giving/,
  ],
])('%s that was saved unchanged in Arabic is still read in English, and what was written stays', async (...row) => {
  const [, read, save, edit, field, english] = row;
  const saveIn = async (language: string, change = {}) => {
    admin.language = language;
    const body = edit((await admin.get(read)).ResultData as Answer) as Answer;
    expect((await admin.post(save, { ...body, ...change })).Type).toBe('success');
    return body[field] as string;
  };
  expect(await saveIn('ar')).toMatch(/شكر/);
  expect(await saveIn('en')).toMatch(english);
  await saveIn('en', { [field]: 'Our own words' });
  expect(await saveIn('ar')).toBe('Our own words');
});

test('a default role has its name in the language of whoever reads it, also after it was saved in another', async () => {
  const namesIn = async (language: string) => {
    admin.language = language;
    const { Data } = (await admin.get('Core/Role/GetServiceUserRoles?PageSize=50')).ResultData as Answer;
    return (Data as Answer[]).map(({ Name }) => Name);
  };
  expect(await namesIn('en')).toEqual(expect.arrayContaining(['Administrator', 'Group Leader', 'Member Access']));
  expect(await namesIn('de')).toEqual(expect.arrayContaining(['Administrator', 'Gruppenleitung', 'Mitglied']));
  const { Id } = service.store.find(roles, ({ Name }) => Name === 'Group Leader')!;
  const shown = (await admin.get(`Core/Role/GetRoleDetailsById/${Id}`)).ResultData as Answer;
  expect(shown.Name).toBe('Gruppenleitung');
  expect((await admin.post('Core/Role/UpdateRole', shown)).Type).toBe('success');
  expect(await namesIn('en')).toContain('Group Leader');
  expect((await admin.post('Core/Role/UpdateRole', { ...shown, Name: 'Shepherd' })).Type).toBe('success');
  expect(await namesIn('de')).toContain('Shepherd');
});
