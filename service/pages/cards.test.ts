import { CardType, CardVisibility } from '@app/pages/cards/card-enums';
import type { PageCardDto, PageCardVm } from '@app/pages/cards/card-records';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { posts } from '../articles/records';
import { churchEvents } from '../events/records';
import { forms } from '../forms/records';
import { people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { pageCards } from './records';

const AT = 'Core/DashboardBuilder/';
const { Guest, Member, Both } = CardVisibility;

let service: RunningService;
let admin: TestClient;
let churchId: number;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  churchId = service.store.all(pageCards)[0].ChurchServiceId;
  await admin.post(`${AT}ClearAccountCards`, {});
});
afterEach(() => service.stop());

const send = (card: Partial<PageCardDto>) =>
  admin.post(`${AT}ManageAccountCard`, { Type: CardType.Link, Visibility: Both, Order: 99, ...card });
const add = async (card: Partial<PageCardDto>): Promise<number> => (await send(card)).ResultData;
const guestPage = (id = 0) => TestClient.visitor(service).get(`${AT}GetGuestCards?pnId=${churchId}&pageCardId=${id}`);
const guestCards = async (id = 0): Promise<PageCardVm[]> => (await guestPage(id)).ResultData.Cards;
const texts = (cards: PageCardVm[]) =>
  cards.toSorted((a, b) => a.Model.Order - b.Model.Order).map(({ Model }) => Model.Description);
const eventId = (name: string) => service.store.find(churchEvents, ({ Name }) => Name === name)!.Id;

function setWaiting(IsPendingApproval: boolean): void {
  const { MemberId } = service.store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  service.store.save(people, { ...service.store.get(people, MemberId)!, IsPendingApproval });
}

async function memberCards(id = 0): Promise<PageCardVm[]> {
  const member = await TestClient.signedIn(service, 'member');
  return (await member.get(`Member/Home/MemberAccessDashboardCards?pageCardId=${id}`)).ResultData.DashboardCards.Cards;
}

test('guests and members get their own cards, whoever waits for approval none of theirs, and nobody a hidden one', async () => {
  await add({ Description: 'guests', Visibility: Guest });
  await add({ Description: 'members', Visibility: Member });
  await add({ Description: 'both' });
  await add({ Description: 'hidden', IsHidden: true });
  expect(texts(await guestCards())).toEqual(['guests', 'both']);
  expect(texts(await memberCards())).toEqual(['members', 'both']);
  // Anybody can register, and is signed in before the church knows them.
  setWaiting(true);
  expect(texts(await memberCards())).toEqual(['both']);
});

test("a page inside a members' page is closed to guests, whatever its own card says, and goes with it", async () => {
  const outer = await add({ Type: CardType.Page, Visibility: Member });
  const inner = await add({ Type: CardType.Page, ParentPageCardId: outer });
  await add({ Description: 'door code', ParentPageCardId: inner });
  expect(await guestPage(inner)).toMatchObject({ Type: 'error', Message: 'This page was not found.' });
  expect(texts(await memberCards(inner))).toEqual(['door code']);
  await admin.post(`${AT}DeleteAccountCard`, outer);
  expect(service.store.all(pageCards)).toEqual([]);
});

test("a guests' page that members get, too, brings its cards, but a members' page keeps its own from guests", async () => {
  const [guests, members] = [
    await add({ Type: CardType.Page, Visibility: Guest }),
    await add({ Type: CardType.Page, Visibility: Member }),
  ];
  await add({ Description: 'welcome', ParentPageCardId: guests, Visibility: Guest });
  await add({ Description: 'door code', ParentPageCardId: members, Visibility: Member });
  // A member has followed the address that the church passes on.
  expect(texts(await memberCards(guests))).toEqual(['welcome']);
  for (const Id of [guests, members]) await add({ Id, Type: CardType.Page, Visibility: Both });
  expect(texts(await memberCards(guests))).toEqual(['welcome']);
  expect(await guestCards(members)).toEqual([]);
});

test('a member reads what a ministry of others publishes, and nothing that it keeps for its own', async () => {
  const { Id: ChurchServiceId } = service.store.find(churchServices, ({ Name }) => Name === 'Youth Ministry')!;
  const common = { ChurchServiceId, Type: CardType.Page, IsHidden: false, Order: 0 };
  const { Id } = service.store.add(pageCards, { ...common, Visibility: Both, ParentPageCardId: null });
  service.store.add(pageCards, { ...common, Description: 'camp', Visibility: Both, ParentPageCardId: Id });
  service.store.add(pageCards, { ...common, Description: 'door code', Visibility: Member, ParentPageCardId: Id });
  expect(texts(await memberCards(Id))).toEqual(['camp']);
  // A gift from that page is the ministry's.
  service.store.add(pageCards, { ...common, Type: CardType.Donate, Visibility: Both, ParentPageCardId: Id });
  const leader = await TestClient.signedIn(service, 'leader');
  const { Cards } = (await leader.get(`${AT}GetGuestCards?pnId=${ChurchServiceId}&pageCardId=${Id}`)).ResultData;
  for (const cards of [await memberCards(Id), Cards])
    expect(cards.at(-1)!.DonationUrl).toMatch(new RegExp(`/Giving/${ChurchServiceId}$`));
});

test('a card saved between two others stays there, until the page is ordered anew', async () => {
  const [a, c] = [await add({ Description: 'a' }), await add({ Description: 'c' })];
  await add({ Description: 'b', Order: 1 });
  expect(texts(await guestCards())).toEqual(['a', 'b', 'c']);
  await admin.post(`${AT}OrderAccountCards`, { OrderedCards: [c, a].map((CardId, Order) => ({ CardId, Order })) });
  expect(texts(await guestCards())).toEqual(['c', 'a', 'b']);
});

test("no card tells a guest of an event for members, not even in the administrator's preview", async () => {
  await add({ Type: CardType.Event, EventId: eventId('Youth Meeting') });
  await add({ Type: CardType.UpcomingEvents, Days: 7 });
  const told = (cards: PageCardVm[]) =>
    cards.flatMap((card) => card.EventName ?? card.EventCardInstances!.map(({ Name }) => Name));
  const preview = (await admin.get(`${AT}GetGuestCards`)).ResultData.Cards;
  expect(told(preview)).toContain('Sunday Service');
  expect(told(preview)).not.toContain('Youth Meeting');
  expect(told(await memberCards())[0]).toBe('Youth Meeting');
});

test('the card of an article or a form goes to those who may open it, for as long as they may', async () => {
  const { store } = service;
  const article = store.find(posts, ({ Title }) => Title === 'Reading Luke together')!;
  const form = store.find(forms, ({ Name }) => Name === 'Visitor Card')!;
  await add({ Type: CardType.Blog, PostId: article.Id });
  await add({ Type: CardType.Form, FormId: form.Id });
  const kinds = async () => [await guestCards(), await memberCards()].map((cards) => cards.map(({ Model }) => Model.Type));
  expect(await kinds()).toEqual([[CardType.Form], [CardType.Blog, CardType.Form]]);
  setWaiting(true);
  expect(await kinds()).toEqual([[CardType.Form], [CardType.Form]]);
  setWaiting(false);
  await admin.post('Core/Post/Delete', article.ScrambledId);
  store.save(forms, { ...form, ExpireDate: '2000-01-01' });
  expect(await kinds()).toEqual([[], []]);
  expect((await admin.get(`${AT}GetAccountCards`)).ResultData.Cards).toHaveLength(2);
});

test("a social-media card empties the links that it sends empty, and leaves those that it doesn't know", async () => {
  await add({ Type: CardType.SocialLink, SocialLinkDto: { Instagram: '', Zoom: 'https://example.org/zoom' } });
  expect((await guestCards())[0].Model.SocialLinkDto).toMatchObject({
    Instagram: '',
    Zoom: 'https://example.org/zoom',
    FacebookLink: 'https://example.org/facebook',
  });
});

test('a picture is stored once, and a copy of its card shows it too', async () => {
  await add({ PhotoFile: 'data:image/png;base64,AAAA' });
  const [{ Model }] = await guestCards();
  await add({ AttachmentUrl: Model.AttachmentUrl });
  await add({ AttachmentUrl: '/api/files/of-somebody-else.png' });
  expect((await guestCards()).map((card) => card.Model.AttachmentUrl)).toEqual([Model.AttachmentUrl, Model.AttachmentUrl, null]);
  expect(service.store.file(Model.AttachmentUrl!)?.type).toBe('image/png');
});

test("a card's links are those of the member area's settings", async () => {
  await add({ Type: CardType.LiveStreaming, LiveStreamUrl: 'video.example/live' });
  const { Model } = (await admin.get('Core/MemberAccessSettings/GetChurchServiceSetting')).ResultData;
  expect(Model.ChurchInfoDto.LiveStreamingLink).toBe('https://video.example/live');
  Model.ChurchInfoDto.LiveStreamingLink = 'https://video.example/new';
  await admin.post('Core/MemberAccessSettings/Update', Model);
  expect((await guestCards())[0].Model.LiveStreamUrl).toBe('https://video.example/new');
});

test('what is unsafe, unknown or of another church is refused, and nothing is stored', async () => {
  const other = service.store.find(churchServices, ({ Id }) => Id !== churchId)!;
  const page = { Type: CardType.Page, IsHidden: false, Order: 0, Visibility: Both, ParentPageCardId: null };
  const foreign = service.store.add(pageCards, { ...page, ChurchServiceId: other.Id });
  const refused: Partial<PageCardDto>[] = [
    { LinkUrl: 'javascript:alert(1)' },
    { Type: CardType.LiveStreaming, LiveStreamUrl: 'javascript:alert(1)' },
    { PhotoFile: 'data:image/svg+xml;base64,AAAA' },
    { Type: CardType.Event, EventId: eventId('Staff Meeting') },
    { Type: CardType.Welcome },
    { Type: CardType.Page, Id: foreign.Id },
    { ParentPageCardId: foreign.Id },
  ];
  for (const card of refused) expect((await send(card)).Type, JSON.stringify(card)).toBe('error');
  expect((await admin.post(`${AT}DeleteAccountCard`, foreign.Id)).Type).toBe('error');
  await (await TestClient.signedIn(service, 'leader')).fetch(`${AT}ManageAccountCard`, page);
  expect(service.store.all(pageCards)).toEqual([foreign]);
});
