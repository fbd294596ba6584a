import { blankPost, PostStatus, PostVisibility } from '@app/articles/post-records';
import { users } from '../account/records';
import { deliveries, messages } from '../communication/records';
import { people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { postComments, posts } from './records';

let service: RunningService;
let admin: TestClient;
let member: TestClient;
beforeEach(async () => {
  service = await startForTest();
  [admin, member] = [await TestClient.signedIn(service, 'admin'), await TestClient.signedIn(service, 'member')];
});
afterEach(() => service.stop());

const { Users, Members, Guests } = PostVisibility;
const { Draft, Published } = PostStatus;

async function write(parts: object): Promise<string> {
  const post = {
    ...blankPost(),
    Title: 'Harvest',
    Body: '<p>Pumpkins</p>',
    Status: Published,
    IsCommentsAllowed: true,
    ...parts,
  };
  await admin.post('Core/Post/Create', post);
  return service.store.all(posts).at(-1)!.ScrambledId;
}

test.each([
  [Published, Guests, true, true],
  [Published, Members, true, false],
  [Published, Users, false, false],
  [Draft, Guests, false, false],
])('status %d, visibility %d: the text reaches a member: %s, a visitor: %s', async (Status, Visibility, toMember, toVisitor) => {
  const key = await write({ Status, Visibility });
  const church = service.store.all(posts)[0].ChurchServiceId;
  const visitor = TestClient.visitor(service);
  const answers = [
    await member.get(`Core/Post/Get?postScrambledId=${key}`),
    await member.post('Member/Post/List', {}),
    await visitor.get(`Public/Post/Get?postScrambledId=${key}`),
    await visitor.get(`Public/Post/ListPosts?pnId=${church}`),
  ];
  expect(answers.map((answer) => /Pumpkins|Harvest/.test(JSON.stringify(answer)))).toEqual([
    toMember,
    toMember,
    toVisitor,
    toVisitor,
  ]);
  const comment = await member.post('Core/Post/AddComment', { PostScrambledId: key, Comment: 'Amen' });
  expect(comment.Type).toBe(toMember ? 'success' : 'error');
});

test('whoever still waits for approval reads no more than a visitor, no comments, and hears of no article', async () => {
  const { MemberId } = service.store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  service.store.save(people, { ...service.store.get(people, MemberId)!, IsPendingApproval: true });
  const [closed, open] = [await write({ Visibility: Members, NotifyMembers: true }), await write({ Visibility: Guests })];
  expect(service.store.all(deliveries).filter((one) => one.MemberId === MemberId)).toEqual([]);
  await admin.post('Core/Post/AddComment', { PostScrambledId: open, Comment: 'Amen' });
  const bodies = [closed, open].map((key) => member.get(`Core/Post/Get?postScrambledId=${key}`));
  expect((await Promise.all(bodies)).map((answer) => JSON.stringify(answer).includes('Pumpkins'))).toEqual([false, true]);
  expect((await member.post('Member/Post/GetPostComments', { PostScrambledId: open })).Type).toBe('error');
});

test("a list's excerpt holds the words of a pasted text, and none of its styles", async () => {
  await write({ Body: '<style>p { margin: 0 }</style><p>Pump<b>kins</b></p><p>and pears</p>' });
  expect((await admin.post('Core/Post/List', { SearchText: 'Harvest' })).ResultData.Data[0].Body).toBe('Pumpkins and pears');
});

test('a comment is changed by its author only; an editor may delete it, another member not', async () => {
  const PostScrambledId = await write({});
  for (const client of [member, admin]) await client.post('Core/Post/AddComment', { PostScrambledId, Comment: 'Amen' });
  const [ofMember, ofAdmin] = service.store.all(postComments).slice(-2);
  const outcomes = [
    await admin.post('Core/Post/EditComment', { CommentId: ofMember.Id, Comment: 'No' }),
    await member.post('Core/Post/EditComment', { CommentId: ofMember.Id, Comment: ' ' }),
    await member.post(`Core/Post/DeleteComment/${ofAdmin.Id}`, null),
    await admin.post(`Core/Post/DeleteComment/${ofMember.Id}`, null),
  ];
  expect(outcomes.map(({ Type }) => Type)).toEqual(['error', 'error', 'error', 'success']);
});

test.each([
  [Published, Members, true],
  [Published, Users, false],
  [Draft, Members, false],
])('status %d, visibility %d: a member is notified: %s', async (Status, Visibility, isNotified) => {
  await write({ Status, Visibility, NotifyMembers: true });
  const { store } = service;
  const { MemberId } = store.find(users, ({ UserName }) => UserName.startsWith('member'))!;
  const message = store.find(messages, ({ Body }) => Body === 'Harvest');
  expect(store.all(deliveries).some((one) => one.MessageId === message?.Id && one.MemberId === MemberId)).toBe(isNotified);
});
