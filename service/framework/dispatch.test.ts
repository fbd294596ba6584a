/*
 * Sends requests to a running service and checks what the dispatcher does around a method: who may
 * call it, how its address is found, how its body is read and limited, and how failures are
 * answered. One service and two signed-in clients serve all the tests, so a change to the store
 * would last into the next one. A missing right, an oversized body or an invalid form is answered
 * with status 200, so those tests look into the body.
 */
import { churchServices } from '../admin/records';
import { churchEvents } from '../events/records';
import { people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

let service: RunningService;
let admin: TestClient;
let member: TestClient;
beforeAll(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  member = await TestClient.signedIn(service, 'member');
});
afterAll(() => service.stop());

test('who is not signed in is sent to sign in, and who lacks the right is told so', async () => {
  expect((await TestClient.visitor(service).fetch('Core/Member/InitMembersPage')).status).toBe(401);
  const refused = await member.get('Core/Member/InitMembersPage');
  expect(refused).toMatchObject({ Type: 'error', ResultData: null });
  expect(refused.Message).not.toBe('');
});

test('whose session has ended is no visitor: only what leads in again is open', async () => {
  const former = TestClient.withToken(service, 'of a session that has ended');
  const statuses = async (client: TestClient) =>
    Promise.all(
      (['Giving/ChargeAccount', 'Member/Event/CreateBooking', 'Core/Form/SaveUserEntry', 'Account/Login'] as const).map(
        async (method) => (await client.fetch(method, {})).status,
      ),
    );
  // Visitors may use all four methods, yet outside `Account` a token that no longer holds is
  // turned away. The 200 shows only that the right was granted, as a refused form has that status
  // too.
  expect(await statuses(former)).toEqual([401, 401, 401, 200]);
  expect(await statuses(TestClient.visitor(service))).toEqual([200, 200, 200, 200]);
  expect((await former.get('Account/GetUserStateVm')).ResultData.IsLoggedIn).toBe(false);
});

test.each([
  ['Core/Group/ExportGroup', {}],
  ['Core/Member/ListMembers', { OperationType: 2, SelectAll: true }],
])('a refused download from %s names no other address', async (path, body) => {
  const response = await member.fetch(path, body);
  // A 302 without a location leaves the browser nothing to follow; where to go stands in the
  // body's `RedirectAction`.
  expect([response.status, response.headers.get('location')]).toEqual([302, null]);
});

test('a browser may keep neither an answer nor a file', async () => {
  const answers = [await admin.fetch('Confessions/Confession/List'), await admin.fetch('Confessions/Confession/Export', {})];
  expect(answers.map(({ headers }) => headers.get('Cache-Control'))).toEqual(['no-store', 'no-store']);
});

test('a method is found with and without its church service, and doubled slashes do no harm', async () => {
  const youth = service.store.find(churchServices, (one) => one.Name === 'Youth Ministry')!;
  const count = async (path: string) => (await admin.get(path)).ResultData.CountOfMembers;
  const ofChurch = await count('Core/Member/InitMembersPage');
  const ofYouth = await count(`${youth.Id}/Core/Member/InitMembersPage`);
  // Without this difference the comparisons below would also hold if the id were ignored.
  expect(ofYouth).toBeLessThan(ofChurch);
  expect(await count(`Core/Member/InitMembersPage?pnId=${youth.Id}`)).toBe(ofYouth);
  // Here `public` stands where the id would, so `pnId` has to name the church service.
  expect(await count(`public/Core/Member/InitMembersPage?pnId=${youth.Id}`)).toBe(ofYouth);
  expect(await count(`/${youth.Id}//Core//Member/InitMembersPage`)).toBe(ofYouth);
});

test("a record's members are read from a form as from JSON", async () => {
  const [event] = service.store.all(churchEvents).filter(({ Repeat }) => Repeat);
  const filter = { EventId: event.Id, From: '2026-05-01T12:00', To: '2026-06-10T12:00', GroupId: 0, SearchText: '' };
  const path = 'Meetings/EventReports/GetEventGenderAttendanceRates';
  const points = await admin.post<object[]>(path, filter);
  // Two empty lists would be equal as well and prove nothing about the form.
  expect(points.length).toBeGreaterThan(0);
  expect(await admin.postForm(path, filter)).toEqual(points);
});

test('an unknown method is an error that names it', async () => {
  const answer = await admin.get('Core/Member/NoSuchMethod');
  expect(answer.Type).toBe('error');
  // `Core/Member` is found but the method is not, so the message is filled with the whole request
  // path.
  expect(answer.Message).toContain('NoSuchMethod');
});

test('a change that fails half-way leaves nothing behind', async () => {
  const before = service.store.all(people).length;
  const nameless = { Name: { FirstName: '', SecondName: '' } };
  // Only the second family member lacks a name. The method runs in one transaction, so whatever it
  // stored before it failed has to be gone again.
  const answer = await admin.post('Core/Member/Create', {
    Name: { FirstName: 'Half', SecondName: 'Done' },
    FamilyMembers: [
      { IsCurrentMember: true, FamilyRole: 2 },
      { FamilyRole: 3, MemberData: nameless },
    ],
  });
  expect(answer.Type).toBe('modelStateError');
  expect(service.store.all(people)).toHaveLength(before);
  expect(service.store.find(people, (one) => one.Name.FirstName === 'Half')).toBeUndefined();
});

const MEGABYTE = 2 ** 20;
/**
 * `nested(3)` is `[[[]]]`. At a depth of 1000 that is some 2000 characters, far below the size
 * limits, so only the depth can be what is refused.
 */
const nested = (depth: number) => JSON.parse('['.repeat(depth) + ']'.repeat(depth));

// The member's body is over the limit too, but the right is checked before the size, so the answer
// speaks of permission.
test.each([
  ['a visitor who signs in', 'visitor', 'Account/Login?requestMark=1', 'x'.repeat(2 * MEGABYTE), 'at most 1 MB'],
  ['a member who writes no letters', 'member', 'Core/Communication/SendEmail', 'x'.repeat(2 * MEGABYTE), 'permission'],
  ['staff who save a person', 'admin', 'Core/Member/Update', 'x'.repeat(5 * MEGABYTE), 'at most 4 MB'],
  ['a body that nests without end', 'visitor', 'Account/Login?requestMark=2', nested(1000), 'could not be read'],
  ['a field that does', 'admin', 'Core/Post/List', { Sort: JSON.stringify(nested(1000)) }, 'could not be read'],
])('%s: what is larger or deeper than any form is refused with a message', async (_, who, path, body, message) => {
  const response = await { visitor: TestClient.visitor(service), member, admin }[who]!.fetch(path, body);
  expect([response.status, (await response.json()).Message]).toEqual([200, expect.stringContaining(message)]);
});

test('an upload may be as large as its method takes, and a larger one gets its answer, too', async () => {
  const send = async (size: number) =>
    (await admin.upload('Core/Form/UploadFieldFile', 'plan.pdf', new Uint8Array(size * MEGABYTE))).Message;
  // The 5 MB file passes although the form around it adds some bytes, because `ROOM` is allowed on
  // top. The 30 MB are read to their end and dropped, so that the client still hears the answer.
  expect([await send(5), await send(30)]).toEqual(['', expect.stringContaining('at most 5 MB')]);
});
