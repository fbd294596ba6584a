import { DEMO_PASSWORD } from '../demo/accounts';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { sessions } from './records';

let service: RunningService;
beforeEach(async () => (service = await startForTest()));
afterEach(() => service.stop());

const right = { UserName: 'admin@demo.church', Password: DEMO_PASSWORD };

async function tokens(visitor: TestClient, more = {}): Promise<{ access_token: string; refresh_token: string }> {
  return JSON.parse((await visitor.post('Account/Login', { ...right, ...more })).ResultData.Token);
}

test('a wrong password and an unknown name get the same answer', async () => {
  const visitor = TestClient.visitor(service);
  const wrongPassword = await visitor.post('Account/Login', { ...right, Password: 'Welcome-2025' });
  const unknownName = await visitor.post('Account/Login', { ...right, UserName: 'nobody@demo.church' });
  expect(wrongPassword.Type).toBe('modelStateError');
  expect(unknownName).toEqual(wrongPassword);
});

test('guessing gets slower, and the right password still opens', async () => {
  const visitor = TestClient.visitor(service);
  for (let guess = 0; guess < 4; guess++) await visitor.post('Account/Login', { ...right, Password: `guess ${guess}` });
  const start = performance.now();
  const answer = await visitor.post('Account/Login', right);
  expect(performance.now() - start).toBeGreaterThan(200);
  expect(answer.Type).toBe('success');
});

test.each([
  ['/Core/Member/Index?gid=4', '/Core/Member/Index?gid=4'],
  ['https://elsewhere.example/Core', undefined],
  ['//elsewhere.example', undefined],
  ['/\\elsewhere.example', undefined],
  ['javascript:alert(1)', undefined],
])('after signing in, %s leads to %s', async (ReturnUrl, expected) => {
  const { RedirectAction } = await TestClient.visitor(service).post('Account/Login', { ...right, ReturnUrl });
  expect(RedirectAction).toBe(expected ?? '/Core/Dashboard');
});

test('an expired sign-in says so and is renewed with the refresh token, which works once', async () => {
  await service.stop();
  service = await startForTest({ accessTokenSeconds: 0 });
  const visitor = TestClient.visitor(service);
  const first = await tokens(visitor);
  const expired = await TestClient.withToken(service, first.access_token).fetch('Core/Member/InitMembersPage');
  expect([expired.status, expired.headers.get('token-expired')]).toEqual([401, 'true']);

  const renewed = await visitor.post('Account/RefreshUserToken', { Key: first.refresh_token, Value: first.access_token });
  const second = JSON.parse(renewed.ResultData);
  expect(second.refresh_token).not.toBe(first.refresh_token);

  const renewLater = async ({ refresh_token }: { refresh_token: string }) => {
    for (const session of service.store.all(sessions)) {
      if (session.SpentAt) service.store.save(sessions, { ...session, SpentAt: session.SpentAt - 3_600_000 });
    }
    return (await visitor.post('Account/RefreshUserToken', { Key: refresh_token, Value: '' })).ResultData;
  };
  // The answer was lost on its way: the token is good once more, and what nobody has got is not.
  const third = JSON.parse(await renewLater(first));
  expect(await renewLater(second)).toBeFalsy();

  // Somebody else comes with the spent token long after: nobody stays signed in with either.
  await TestClient.withToken(service, third.access_token).fetch('Core/Member/InitMembersPage');
  expect(await renewLater(first)).toBeFalsy();
  expect(await renewLater(third)).toBeFalsy();
});

test('nothing that signs somebody in is stored as it is', async () => {
  const { access_token, refresh_token } = await tokens(TestClient.visitor(service));
  const stored = JSON.stringify([service.store.all(sessions)]);
  expect(stored).not.toContain(access_token);
  expect(stored).not.toContain(refresh_token);
});

test.each([
  ['de-AT,de;q=0.9,en-US;q=0.8', 'Austria'],
  ['zh-Hant-TW', 'Taiwan'],
  ['de,en-GB;q=0.7', 'United States'],
  ['es-419', 'United States'],
])('a new church whose browser speaks %s lies in: %s', async (language, country) => {
  const headers = { 'Accept-Language': language };
  const { ResultData } = await (await fetch(`${service.url}/api/Account/InitRegistrationPage`, { headers })).json();
  const offered = ResultData.AllCountriesWithDefaultselected.filter((one: { IsDefault: boolean }) => one.IsDefault);
  expect(offered).toMatchObject([{ Value: country }]);
});
