import { BulkOperationType, ControlType, PaymentMethodType, PaymentStatusFilter } from '@app/core/enums/enums';
import type { BookingCardVm } from '@app/events/booking/booking-records';
import type { AttendanceCard } from '@app/events/records/attendance';
import { memberRole } from '../account/access';
import { assignRole } from '../account/new-user';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { amountOf } from '../contributions/books';
import { gifts } from '../contributions/records';
import { dayOf, ensureStored } from '../events/occurrences';
import { calendars, ChurchEvent, churchEvents } from '../events/records';
import { sketchedFields } from '../forms/new-fields';
import { addForm } from '../forms/save-form';
import { sentMessages } from '../framework/outbox';
import { accessSettingsOf, saveAccessSettings } from '../member/church-info';
import { customFields } from '../people/member-fields';
import { people, Person } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { bookedPlaces, bookings } from './records';

let service: RunningService;
let admin: TestClient;
let visitor: TestClient;
let retreat: Readonly<ChurchEvent>;
let ScheduleId: number;
let count = 0;

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  visitor = TestClient.visitor(service);
  retreat = service.store.find(churchEvents, ({ Name }) => Name === 'Weekend Retreat')!;
  ScheduleId = ensureStored(service.store, { event: retreat, day: dayOf(retreat.StartsOn) }).schedule.Id;
});
afterEach(() => service.stop());

const change = (parts: Partial<ChurchEvent>) => service.store.save(churchEvents, { ...retreat, ...parts });
const guest = (FirstName = `Ann${++count}`) => ({
  TicketId: 1,
  GuestDto: { FirstName, LastName: 'Lee', Email: 'ann@example.org' },
});
const book = (MembersEntries: object[] = [guest()], DonationAmount = 0) =>
  visitor.post('Member/Event/CreateBooking', { ScheduleId, DonationAmount, MembersEntries });
const read = async (id: string, client = visitor) =>
  (await client.get(`Member/Event/GetBookingDetails?bookingId=${id}`)).ResultData;
const cancel = (request: object) => visitor.post('Member/Event/CancelBooking', { DeleteAllBooking: true, ...request });

test('of those who ask for the last seat at once one gets it, and a cancelled seat is free again', async () => {
  change({ MaxSeats: 31 });
  const answers = await Promise.all([book(), book(), book()]);
  const won = answers.filter(({ Type }) => Type === 'success');
  expect(won).toHaveLength(1);
  expect(answers.filter(({ Message }) => Message === 'This event is fully registered.')).toHaveLength(2);

  const { ScrambledBookingId } = won[0].ResultData;
  const [{ SubmissionId }] = (await read(ScrambledBookingId)).BookingPageInit.BookingMembers;
  expect((await cancel({ SubmissionId })).Type).toBe('error');
  expect((await cancel({ SubmissionId, ScrambledBookingId })).Type).toBe('success');
  expect((await book()).Type).toBe('success');
});

test.each<[string, () => object[]]>([
  ['already registered', () => [guest('Bo'), guest('Bo')]],
  ['choose a ticket', () => [{ ...guest(), TicketId: 99 }]],
  ['cannot register this person', () => [{ MemberId: service.store.all(people)[0].Id, TicketId: 1 }]],
  ['takes no guests', () => (change({ IsAnonymousBookingAllowed: false }), [guest()])],
  ['is closed', () => (change({ IsBookingEnabled: false }), [guest()])],
  ['too late', () => (service.moveClock(retreat.EndsOn), [guest()])],
])('a refusal says "%s"', async (reason, entries) => {
  expect((await book(entries())).Message).toContain(reason);
});

test("among a member's own bookings a name is one guest, also without an address, unless both come at once", async () => {
  const bo = { TicketId: 1, GuestDto: { FirstName: 'Bo', LastName: 'Lee' } };
  const request = { ScheduleId, MembersEntries: [bo, bo] };
  const member = await TestClient.signedIn(service, 'member');
  const bookers = [member, member, admin, admin, visitor];
  const answers = [];
  for (const client of bookers) answers.push((await client.post('Member/Event/CreateBooking', request)).Type);
  // A visitor whom nobody could reach again gets none.
  expect(answers).toEqual(['success', 'error', 'success', 'success', 'error']);
});

test("a friend's booking is found by the member who made it, who also gets the mail when the friend has no address", async () => {
  const book = async (client: TestClient, FirstName: string, Email = '') => {
    const MembersEntries = [{ TicketId: 1, GuestDto: { FirstName, LastName: 'Lee', Email } }];
    return (await client.post('Member/Event/CreateBooking', { ScheduleId, MembersEntries })).ResultData.ScrambledBookingId;
  };
  const own = async (client: TestClient) =>
    (await client.get('Member/Event/GetMyBooking')).ResultData.map((card: BookingCardVm) => card.ScrambledBookingId);
  const mailed = () => sentMessages(service.store, { text: 'Registration ID' }).map(({ To }) => To);
  const member = await TestClient.signedIn(service, 'member');
  const [before, atDesk] = [await own(member), await own(admin)];
  const ids = [await book(member, 'Bo'), await book(member, 'Al', 'al@example.org')];
  await book(admin, 'Cy');
  expect(mailed()).toEqual(['al@example.org', 'member@demo.church']);
  expect((await own(member)).filter((id: string) => !before.includes(id)).sort()).toEqual(ids.sort());
  expect(await own(admin)).toEqual(atDesk);
});

test('a family that is registered at the desk with a child first gets its mails and texts', async () => {
  const { store } = service;
  const [child, father, mother] = notBooked();
  store.save(people, { ...child, Email: '', Mobile: null });
  store.save(people, { ...father, Email: '', Mobile: '+12015550101' });
  store.save(people, { ...mother, Email: 'mother@example.org', Mobile: null });
  const MembersEntries = [child, father, mother].map(({ Id }) => ({ MemberId: Id, TicketId: 1 }));
  const { BookingId } = (await admin.post('Meetings/Schedule/CreateBooking', { ScheduleId, MembersEntries })).ResultData;
  const chosen = { ScheduleId, SelectedOrExcludedIds: [BookingId] };
  const ask = async (method: string) => admin.post(`Meetings/PeopleTicketPaymentBulkOperation/${method}`, chosen);
  expect((await ask('ResendBookingEmail')).Type).toBe('success');
  expect(sentMessages(store, { to: 'mother@example.org', text: 'Registration ID' })).toHaveLength(2);
  // Under a ministry's id it would be refused to members who have no access there.
  expect(sentMessages(store, { to: 'mother@example.org' })[0].Link).toMatch(/^http:\/\/[^/]+\/event\//);
  expect((await ask('GetEmailRecipients')).ResultData.MembersList).toMatchObject([{ Id: `m-${mother.Id}` }]);
  expect((await ask('GetSmsRecipients')).ResultData.MemberList).toMatchObject([{ Id: `m-${father.Id}` }]);
  expect((await payments()).BookingPaymentsList.Data[0]).toMatchObject({ BookingId, MemberId: mother.Id });
  store.save(people, { ...child, Email: 'child@example.org', IsArchived: true });
  expect((await ask('GetEmailRecipients')).ResultData.MembersList).toMatchObject([{ Id: `m-${mother.Id}` }]);
  // Who has paid stays the same.
  expect((await payments()).BookingPaymentsList.Data[0]).toMatchObject({ BookingId, MemberId: child.Id });
});

test('whoever booked as a guest finds that after signing in with the confirmed address, and gets no second place', async () => {
  const { store } = service;
  const user = store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  const { FirstName, SecondName: LastName } = store.get(people, user.MemberId)!.Name;
  const asGuest = (first: string) => ({ TicketId: 1, GuestDto: { FirstName: first, LastName, Email: user.Email } });
  const { ScrambledBookingId } = (await book([asGuest(FirstName)])).ResultData;
  const ofRelative = (await book([asGuest('Zed')])).ResultData.ScrambledBookingId;
  const member = await TestClient.signedIn(service, 'member');
  const request = { ScheduleId, MembersEntries: [{ MemberId: user.MemberId, TicketId: 1 }] };
  const tries = async (IsEmailConfirmed: boolean) => {
    store.save(users, { ...store.get(users, user.Id)!, IsEmailConfirmed });
    const own = JSON.stringify((await member.get('Member/Event/GetMyBooking')).ResultData);
    return [own.includes(ScrambledBookingId), own.includes(ofRelative)];
  };
  expect([await tries(false), await tries(true)]).toEqual([
    [false, false],
    [true, false],
  ]);
  expect((await member.post('Member/Event/CreateBooking', request)).Message).toContain('My Bookings');
});

test.each([
  ['alone', () => [own()], 'My Bookings'],
  ['after somebody else', () => [guest(), own()], 'Somebody else'],
])('whoever was registered as a guest %s reads who has the registration', async (_, entries, told) => {
  await book(entries());
  const member = await TestClient.signedIn(service, 'member');
  const { MemberId } = service.store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  const asMember = { ScheduleId, MembersEntries: [{ MemberId, TicketId: 1 }] };
  expect((await member.post('Member/Event/CreateBooking', asMember)).Message).toContain(told);
  expect((await book([own()])).Message).toContain(told);
});

/** The demo church's member, as a guest. */
function own() {
  const { Email, Name } = service.store.find(people, (person) => person.Email === 'member@demo.church')!;
  return { TicketId: 1, GuestDto: { FirstName: Name.FirstName, LastName: Name.SecondName, Email } };
}

test('a booking of guests is mailed to the first who has an address, and is found by nobody else after signing in', async () => {
  const member = await TestClient.signedIn(service, 'member');
  const { MemberId } = service.store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  const { FirstName, SecondName: LastName } = service.store.get(people, MemberId)!.Name;
  const own = { TicketId: 1, GuestDto: { FirstName, LastName, Email: 'member@demo.church' } };
  const child = { TicketId: 1, GuestDto: { FirstName: 'Kim', LastName } };
  const outcomes = [];
  for (const first of [child, guest()]) {
    const { ScrambledBookingId } = (await book([first, own])).ResultData;
    const found = JSON.stringify((await member.get('Member/Event/GetMyBooking')).ResultData).includes(ScrambledBookingId);
    outcomes.push([sentMessages(service.store, { text: 'Registration ID' })[0].To, found]);
    const [{ SubmissionId }] = (await read(ScrambledBookingId)).BookingPageInit.BookingMembers;
    await cancel({ SubmissionId, ScrambledBookingId });
  }
  expect(outcomes).toEqual([
    ['member@demo.church', true],
    ['ann@example.org', false],
  ]);
});

test("a guest's answers carry their name, and go from every list with the place that is cancelled", async () => {
  const form = addForm(
    service.store,
    retreat.ChurchServiceId,
    sketchedFields([{ label: 'Allergies', control: ControlType.TextField }]),
  );
  change({ FormId: form.Id });
  const answering = (name: string, Value: string) => ({
    ...guest(name),
    FormUserEntry: { FormId: form.Id, FormUserFieldText: [{ FormFieldId: 1, Value }] },
  });
  const { ScrambledBookingId } = (await book([answering('Ann', 'peanuts'), answering('Bo', 'milk')])).ResultData;
  const ask = async (method: string) =>
    (await admin.post(`Core/Form/${method}`, { FormId: form.Id, SubmissionsFilter: 1, Page: 1, PageSize: 20 })).ResultData;
  const names = async () => (await ask('ListFormUserEntries')).Data.map(({ Responder }: { Responder: string }) => Responder);
  expect(await names()).toEqual(['Bo Lee', 'Ann Lee']);

  const [{ SubmissionId }] = (await read(ScrambledBookingId)).BookingPageInit.BookingMembers;
  await cancel({ SubmissionId, ScrambledBookingId, DeleteAllBooking: false });
  expect(await names()).toEqual(['Bo Lee']);
  expect(await ask('ListFormStatistics')).toMatchObject({ TotalResponses: 1, FieldEntryTexts: [{ Entries: ['milk'] }] });
});

test("a tag shows what the camp's form was told where the profile says nothing, also of a guest", async () => {
  const { store } = service;
  const allergies = store.find(customFields, ({ Alias }) => Alias === 'Allergies')!.Id;
  const asked = sketchedFields([{ label: 'Allergies', control: ControlType.TextField }]);
  asked.Fields[0].ChurchServiceMemberFieldId = allergies;
  const FormId = addForm(store, retreat.ChurchServiceId, asked).Id;
  change({ FormId, NameTagFieldId: allergies });
  const [silent, known] = notBooked();
  store.save(people, { ...silent, CustomFieldText: [] });
  store.save(people, {
    ...known,
    CustomFieldText: [{ ChurchServiceMemberFieldId: allergies, FieldKey: allergies, Value: 'milk' }],
  });
  const FormUserEntry = { FormId, FormUserFieldText: [{ FormFieldId: 1, Value: 'peanuts' }] };
  const MembersEntries = [guest(), { MemberId: silent.Id }, { MemberId: known.Id }].map((one) => ({
    TicketId: 1,
    ...one,
    FormUserEntry,
  }));
  const tagsOf = async (MembersEntries: object[], FormUserEntryDto?: object) => {
    const { BookingId } = (await admin.post('Meetings/Schedule/CreateBooking', { ScheduleId, MembersEntries })).ResultData;
    const places = store.all(bookedPlaces).filter((place) => place.BookingId === BookingId);
    const coming = places.map(({ Id, MemberId }) => ({ MemberId, SubmissionId: MemberId ? null : Id }));
    const changes = coming.map((one) => ({ ScheduleId, ...one, IsCheckIn: true, FormUserEntryDto }));
    const cards: AttendanceCard[] = (await admin.post('Meetings/Schedule/AddOrRemoveAttendance', changes)).ResultData;
    return cards.map((card) => card.CustomFieldValue);
  };
  expect(await tagsOf(MembersEntries)).toEqual(['peanuts', 'peanuts', 'milk']);

  // The form at the door may ask for it, too.
  const [late] = notBooked();
  store.save(people, { ...late, CustomFieldText: [] });
  const unanswered = [guest('Cy'), { MemberId: late.Id }].map((one) => ({ TicketId: 1, ...one, FormUserEntry: { FormId } }));
  change({ FormId, NameTagFieldId: allergies, CheckInFormId: FormId });
  expect(await tagsOf(unanswered, FormUserEntry)).toEqual(['peanuts', 'peanuts']);
});

/** People of the church who have no place anywhere. */
function notBooked() {
  const booked = new Set(service.store.all(bookedPlaces).map(({ MemberId }) => MemberId));
  const isFree = ({ Id, ChurchServiceIds }: Readonly<Person>) =>
    !booked.has(Id) && ChurchServiceIds.includes(retreat.ChurchServiceId);
  return service.store.all(people).filter(isFree);
}

test('an event asks for no form where forms are switched off', async () => {
  const form = addForm(service.store, retreat.ChurchServiceId, {});
  change({ FormId: form.Id });
  const church = service.store.get(churchServices, retreat.ChurchServiceId)!;
  expect((await book()).Type).toBe('error');
  service.store.save(churchServices, { ...church, FeaturesOff: ['forms'] });
  expect((await book()).Type).toBe('success');
});

test('paid and remaining add up through part payments and a correction to 0', async () => {
  const { BookingId, ScrambledBookingId } = (await book([guest()], 10.1)).ResultData;
  const pay = async (PaymentAmount: number) => {
    const PaymentCustomer = {
      FirstName: 'Ann',
      LastName: 'Lee',
      Email: 'ann@example.org',
      Token: `tok_card_pays_4242_12/40_${++count}`,
    };
    return (await visitor.post('Member/Event/ChargeBooking', { ScrambledBookingId, PaymentAmount, PaymentCustomer })).Type;
  };
  const figures = async () => {
    const { TotalPaid, Remaining } = (await read(ScrambledBookingId)).BookingPageInit;
    return [TotalPaid, Remaining];
  };
  expect([await pay(50), await pay(130.11), await pay(50.3)]).toEqual(['error', 'error', 'success']);
  expect(await figures()).toEqual([40.2, 79.8]);
  expect((await read(ScrambledBookingId)).IsAllowedToCancel).toBe(false);
  expect([await pay(79.8), await pay(79.8)]).toEqual(['success', 'error']);
  const received = sentMessages(service.store, { text: 'We have received' }).map(({ Text }) => Text);
  expect(received.join()).toMatch(/\$79\.80.*[A-Z][a-z]+ \d+, 2026.*\$50\.30/s);
  await admin.post('Meetings/Schedule/ChangeBookingPaidAmount', {
    BookingId,
    Amount: 0,
    PaymentMethod: PaymentMethodType.Stripe,
  });
  expect(await figures()).toEqual([0, 130.1]);
});

test('the payments report counts donations that were paid, also those of cancelled registrations', async () => {
  const donated = async () => (await admin.post('Meetings/Event/GetTicketsPaymentList', { ScheduleId })).ResultData.Donation;
  const before = await donated();
  const { BookingId, ScrambledBookingId } = (await book([guest()], 10)).ResultData;
  expect(await donated()).toBe(before);
  const [{ SubmissionId }] = (await read(ScrambledBookingId)).BookingPageInit.BookingMembers;
  await admin.post('Meetings/Schedule/ChangeBookingPaidAmount', { BookingId, Amount: 5 });
  expect(await donated()).toBe(before + 10);
  const all = { SubmissionId, ScrambledBookingId, DeleteAllBooking: true };
  expect((await admin.post('Member/Event/CancelBooking', all)).Type).toBe('success');
  expect(await donated()).toBe(before + 10);
  const PaymentCustomer = { FirstName: 'Ann', LastName: 'Lee', Email: 'ann@example.org', Token: '' };
  const late = await visitor.post('Member/Event/ChargeBooking', { ScrambledBookingId, PaymentAmount: 5, PaymentCustomer });
  expect(late.Message).toContain('no longer held');
});

test('the participants of each kind of event are exported and written to, all of them or the ticked ones', async () => {
  await book();
  const url = 'Meetings/EventParticipantBulkOperation/EventParticipantsBulkActions';
  const operations = ['Export', 'CommunicateByEmail', 'CommunicateBySms', 'CommunicateByNotification'] as const;
  for (const event of [retreat, service.store.find(churchEvents, ({ Name }) => Name === 'Bible Study')!]) {
    const filter = { EventId: event.Id, Page: -1, PageSize: -1, ExtraInfo: JSON.stringify({ data: {} }) };
    const { Data } = (await admin.post('Meetings/Event/ListEventParticipants', filter)).ResultData.Participants;
    const one = event.IsBookingEnabled ? Data[0].SubmissionId : Data[0].Id;
    for (const selection of [{ SelectAll: true }, { SelectAll: false, SelectedOrExcludedIds: [one] }])
      for (const operation of operations) {
        const answer = await admin.fetch(url, { ...filter, ...selection, OperationType: BulkOperationType[operation] });
        if (operation === 'Export') expect(answer.headers.get('content-type')).toContain('spreadsheet');
        else expect(await answer.json()).toMatchObject({ Type: 'success' });
      }
  }
});

test('a ticked booking that no longer fits the filter stays meant', async () => {
  const unpaid = { ScheduleId, Status: PaymentStatusFilter.UnPaid };
  const ids = [(await book()).ResultData.BookingId, (await book([guest('Bo')])).ResultData.BookingId];
  await admin.post('Meetings/Schedule/ChangeBookingPaidAmount', { BookingId: ids[0], Amount: 10 });
  const resent = async (more: object) =>
    (await admin.post('Meetings/PeopleTicketPaymentBulkOperation/ResendBookingEmail', { ...unpaid, ...more })).ResultData;
  const everyUnpaid = await resent({});
  expect(await resent({ SelectedOrExcludedIds: ids })).toBe(2);
  expect(await resent({ SelectAll: true, SelectedOrExcludedIds: ids })).toBe(everyUnpaid - 1);
});

test('a visitor gets no names of members, not even with the link of their booking', async () => {
  const page = await visitor.get(`Member/Event/InitializeBookingPage?scheduleId=${ScheduleId}&searchText=a`);
  expect(page.ResultData.BookingMembers).toEqual([]);
  const [row] = (await admin.post('Meetings/Event/GetTicketsPaymentList', { ScheduleId })).ResultData.BookingPaymentsList.Data;
  expect(await read(row.ScrambledBookingId)).toBeFalsy();
  expect((await read(row.ScrambledBookingId, admin)).BookingId).toBe(row.BookingId);
});

test('the door knows a booked guest by the booking, also as a person, who gets no second place', async () => {
  const { BookingId } = (await book([guest('Zed')])).ResultData;
  const atDoor = async () =>
    JSON.stringify((await admin.get(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`)).ResultData);
  expect(await atDoor()).toContain('"FullName":"Zed Lee"');
  const listed = await admin.post('Meetings/Event/ListEventParticipants', { ScheduleId, SearchText: `b${BookingId}` });
  const [{ SubmissionId }] = listed.ResultData.Participants.Data;
  const convert = async () =>
    (await admin.post('Meetings/Event/AddMemberFromGuestDetailsBySubmissionId', SubmissionId)).ResultData;
  expect(await atDoor()).toContain(`"BookingId":${BookingId}`);
  const id = await convert();
  expect(await atDoor()).toContain(`"MemberId":${id}`);
  expect(await convert()).toBeFalsy();
  expect((await book([guest('Zed')])).Message).toContain('already registered');
});

const bookMember = async (client: TestClient, MemberId: number) =>
  (await client.post('Member/Event/CreateBooking', { ScheduleId, MembersEntries: [{ MemberId, TicketId: 1 }] })).ResultData;
const payments = async () => (await admin.post('Meetings/Event/GetTicketsPaymentList', { ScheduleId })).ResultData;
const setPaid = (BookingId: number, Amount: number) =>
  admin.post('Meetings/Schedule/ChangeBookingPaidAmount', { BookingId, Amount });

test("the link of a family's booking lets no other member cancel it", async () => {
  const member = await TestClient.signedIn(service, 'member');
  const unpaid = (await payments()).BookingPaymentsList.Data.find(({ Paid }: { Paid: number }) => !Paid);
  expect((await member.post('Member/Event/CancelBooking', { ...unpaid, DeleteAllBooking: true })).Type).toBe('error');

  const page = (await member.get(`Member/Event/InitializeBookingPage?scheduleId=${ScheduleId}`)).ResultData;
  const { ScrambledBookingId } = await bookMember(member, page.BookingMembers[0].MemberId);
  const [{ SubmissionId }] = (await read(ScrambledBookingId, member)).BookingPageInit.BookingMembers;
  expect((await member.post('Member/Event/CancelBooking', { ScrambledBookingId, SubmissionId })).Type).toBe('success');
});

test('whoever has left a church still finds their ticket there, and nobody else does', async () => {
  const { store } = service;
  const member = await TestClient.signedIn(service, 'member');
  const user = store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  const { MemberId } = user;
  const MembersEntries = [{ MemberId, TicketId: 1 }];
  expect((await member.post('Member/Event/CreateBooking', { ScheduleId, MembersEntries })).Type).toBe('success');
  const youth = store.find(churchServices, ({ Name }) => Name === 'Youth Ministry')!;
  assignRole(store, user, youth, memberRole(store, youth));
  const shown = async (client: TestClient) =>
    (await client.get(`${youth.Id}/Member/Event/GetMyBooking`)).ResultData.map((card: { EventName: string }) => card.EventName);
  expect(await shown(member)).toEqual([]);
  store.save(people, { ...store.get(people, MemberId)!, ChurchServiceIds: [youth.Id] });
  expect([await shown(member), await shown(admin)]).toEqual([['Weekend Retreat'], []]);
});

test('the seats and the money of deleted people stay in the lists, where staff can cancel them', async () => {
  const before = await payments();
  for (const person of service.store.all(bookedPlaces).map(({ MemberId }) => service.store.get(people, MemberId)!))
    service.store.save(people, { ...person, IsDeleted: true });
  expect(await payments()).toEqual(before);
  const { Participants } = (await admin.post('Meetings/Event/ListEventParticipants', { ScheduleId })).ResultData;
  expect(Participants.Total).toBe(30);
  expect((await admin.post('Meetings/Schedule/CancelBooking', Participants.Data[0])).Message).toContain('was cancelled');
});

test('when staff hand back what a cancelled ticket paid, nothing is owed', async () => {
  const { BookingId, ScrambledBookingId } = (await book([guest(), guest()])).ResultData;
  await setPaid(BookingId, 240);
  const [{ SubmissionId }] = (await read(ScrambledBookingId)).BookingPageInit.BookingMembers;
  await admin.post('Meetings/Schedule/CancelBooking', { SubmissionId });
  expect((await read(ScrambledBookingId)).BookingPageInit).toMatchObject({ TotalPaid: 240, Remaining: -120 });
  await setPaid(BookingId, 120);
  expect((await read(ScrambledBookingId)).BookingPageInit).toMatchObject({ TotalPaid: 120, Remaining: 0 });
});

/** What the ticket report says of a booking and in its totals, what the booking's page says, and whether its holder is asked to pay. */
async function moneyEverywhere(bookingId: number, scrambledId: string) {
  const { BookingPaymentsList, TotalAmount, Paid, Remaining } = (
    await admin.post('Meetings/Event/GetTicketsPaymentList', {
      ScheduleId,
      PageSize: 1000,
    })
  ).ResultData;
  const rows: { BookingId: number; Paid: number; Remaining: number }[] = BookingPaymentsList.Data;
  const sum = (field: 'Paid' | 'Remaining') => rows.reduce((total, row) => total + Math.max(row[field], 0), 0);
  expect([Paid, Remaining, TotalAmount]).toEqual([sum('Paid'), sum('Remaining'), sum('Paid') + sum('Remaining')]);
  const row = rows.find(({ BookingId }) => BookingId === bookingId);
  const page = (await read(scrambledId, admin)).BookingPageInit;
  expect([page.TotalPaid, page.Remaining]).toEqual([row?.Paid ?? 0, row?.Remaining ?? 0]);
  return row && [row.Paid, row.Remaining];
}

test('money paid for cancelled places is to be given back, stays in every total until then, and is owed by nobody', async () => {
  const { BookingId, ScrambledBookingId } = (await book([guest(), guest()])).ResultData;
  const money = () => moneyEverywhere(BookingId, ScrambledBookingId);
  const leave = async () => {
    const [{ SubmissionId }] = (await read(ScrambledBookingId)).BookingPageInit.BookingMembers;
    return (await admin.post('Meetings/Schedule/CancelBooking', { SubmissionId })).Type;
  };
  expect(await money()).toEqual([0, 240]);
  await setPaid(BookingId, 240);
  expect(await money()).toEqual([240, 0]);
  await leave();
  expect(await money()).toEqual([240, -120]);
  await leave();
  expect(await money()).toEqual([240, -240]);
  const resend = { ScheduleId, SelectedOrExcludedIds: [BookingId] };
  expect((await admin.post('Meetings/PeopleTicketPaymentBulkOperation/ResendBookingEmail', resend)).Type).toBe('error');
  await setPaid(BookingId, 100);
  expect(await money()).toEqual([100, -100]);
  await setPaid(BookingId, 0);
  expect(await money()).toBeUndefined();
});

test.each([
  ['event', () => admin.post(`Meetings/Event/Delete/${retreat.Id}`, null)],
  ['date', () => admin.post(`Meetings/Schedule/DeleteSchedule/${ScheduleId}`, null)],
  ['calendar', () => admin.post(`Core/Calendar/Delete/${ownCalendar()}`, null)],
])('while somebody holds a paid place, the %s stays', async (_, remove) => {
  const ids = service.store
    .all(bookings)
    .flatMap(({ Id, EventId, PaidCents }) => (EventId === retreat.Id && PaidCents ? Id : []));
  const refused = await remove();
  expect(refused).toMatchObject({ Type: 'error', Message: expect.stringMatching(/paid \$[\d,]+\.\d\d for "Weekend Retreat"/) });
  expect(service.store.get(churchEvents, retreat.Id)).toBeDefined();
  for (const id of ids) await setPaid(id, 0);
  expect((await remove()).Type).toBe('success');
  expect(service.store.get(churchEvents, retreat.Id)).toBeUndefined();
});

function ownCalendar(): number {
  const { ChurchServiceId } = retreat;
  const camps =
    service.store.find(calendars, ({ Name }) => Name === 'Camps') ??
    service.store.add(calendars, { ChurchServiceId, Name: 'Camps', Color: '#123456', LimitDays: 0, ScrambledId: 'camps' });
  if (service.store.get(churchEvents, retreat.Id)) change({ CalendarId: camps.Id });
  return camps.Id;
}

test('tickets that stopped costing by mistake cost again, until somebody has registered for free', async () => {
  await book();
  const charge = async (IsAllowPayment: boolean) => {
    const stored = (await admin.get(`Meetings/Event/Edit?eventId=${retreat.Id}`)).ResultData;
    const EventPayment = { ...retreat.Payment, IsAllowPayment };
    const { Type } = await admin.post('Meetings/Event/Update', { ...stored, EventPayment });
    return [stored.HaveExistingBookings, Type];
  };
  await charge(false);
  expect(await charge(true)).toEqual([false, 'success']);
  await charge(false);
  await book([{ ...guest(), TicketId: 0 }]);
  expect(await charge(true)).toEqual([true, 'error']);
});

test('where paying later is off, a booking with nothing paid gives its seats back after an hour', async () => {
  const mayPayLater = await book();
  change({ Payment: { ...retreat.Payment!, IsPayLaterEnabled: false } });
  const [unpaid, partPaid] = [await book(), await book()];
  const atDesk = await admin.post('Meetings/Schedule/CreateBooking', { ScheduleId, MembersEntries: [guest()] });
  expect(unpaid.Message).toContain('within an hour');
  await setPaid(partPaid.ResultData.BookingId, 40);
  const seats = () =>
    Promise.all(
      [mayPayLater, unpaid, partPaid, atDesk].map(
        async ({ ResultData }) => (await read(ResultData.ScrambledBookingId)).BookingPageInit.BookingMembers.length,
      ),
    );
  service.moveClock('2026-06-10T12:55');
  expect(await seats()).toEqual([1, 1, 1, 1]);
  service.moveClock('2026-06-10T13:05');
  expect(await seats()).toEqual([1, 0, 1, 1]);
  expect(sentMessages(service.store, { text: 'no payment arrived' })).toHaveLength(1);
});

test("the lists of coming events reach as far as the church's setting", async () => {
  const { store } = service;
  const churchId = retreat.ChurchServiceId;
  const listed = async () => JSON.stringify(await visitor.get(`Member/Event/GetPublicEventsPage?churchId=${churchId}`));
  expect(await listed()).not.toContain(retreat.Name);
  saveAccessSettings(store, churchId, { ...accessSettingsOf(store, churchId), UpcomingEventsDurationInDays: 60 });
  expect(await listed()).toContain(retreat.Name);
  const { ResultData } = await visitor.get(`Member/Event/GetEventsCardsConfigurations?churchId=${churchId}`);
  expect(ResultData.UpcomingEventsDurationInDays).toBe(60);
});

test("a public list that names its church opens on the service's own address, too", async () => {
  const { store, url } = service;
  const churchId = retreat.ChurchServiceId;
  saveAccessSettings(store, churchId, { ...accessSettingsOf(store, churchId), UpcomingEventsDurationInDays: 60 });
  const elsewhere = TestClient.visitor({ ...service, url: url.replace('127.0.0.1', 'localhost') });
  const listed = await elsewhere.get(`Member/Event/GetPublicEventsPage?churchId=${churchId}`);
  expect(JSON.stringify(listed)).toContain(retreat.Name);
});

test('a donation that staff take in cash reaches its fund, and leaves it with a payment entered by mistake', async () => {
  const { ScrambledBookingId } = (await book([guest('Cash')], 25)).ResultData;
  const booking = service.store.find(bookings, ({ ScrambledId }) => ScrambledId === ScrambledBookingId)!;
  const pay = (Amount: number) =>
    admin.post('Meetings/Schedule/ChangeBookingPaidAmount', {
      BookingId: booking.Id,
      Amount,
      PaymentMethod: PaymentMethodType.Cash,
    });
  const inBooks = () =>
    service.store
      .all(gifts)
      .filter(({ Guest }) => Guest?.Name.startsWith('Cash'))
      .map(amountOf);
  expect((await pay(10)).Type).toBe('success');
  await pay(20);
  expect(inBooks()).toEqual([25]);
  await pay(0);
  expect(inBooks()).toEqual([]);
  await pay(20);
  expect(inBooks()).toEqual([25]);
});
