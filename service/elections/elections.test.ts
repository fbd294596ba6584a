import { BulkOperationType, CandidateStatus, ElectionStatus } from '@app/core/enums/enums';
import type { ElectionDetailsVm } from '@app/elections/records/election';
import { memberRole } from '../account/access';
import { addUser } from '../account/new-user';
import { roles, users } from '../account/records';
import { signIn } from '../account/sessions';
import { ChurchService, churchServices } from '../admin/records';
import { Surroundings } from '../framework/call';
import { erasePersonRecords, movePersonRecords } from '../framework/person-fields';
import { readSpreadsheet } from '../framework/read-spreadsheet';
import { accessSettingsOf, saveAccessSettings } from '../member/church-info';
import { groups, people, Person } from '../people/records';
import { notificationsOf } from '../shell/notifications';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { ballots, candidates, electionChurches, elections, nominations } from './records';
import { churchesOf } from './rules';

const DAYS = {
  NominationStartDate: '2027-03-01',
  NominationEndDate: '2027-03-05',
  VetNomineesStartDate: '2027-03-06',
  VetNomineesEndDate: '2027-03-08',
  DisplayNomineesStartDate: '2027-03-09',
  DisplayNomineesEndDate: '2027-03-10',
  ElectionDate: '2027-03-11',
  ResultDate: '2027-03-13',
};
const { Accept, Reject } = CandidateStatus;

let service: RunningService;
let church: ChurchService;
let staffId: number;
let electionId: number;
let ElectionChurchId: number;
/** Adults with accounts; the first eight are nominated. */
let folk: Person[];

const named = (name: string) => service.store.find(churchServices, ({ Name }) => Name === name)!;
const ids = (list: Person[]) => list.map(({ Id }) => Id);

function addPerson(parts: Partial<Person> = {}, home = church, role = memberRole(service.store, home)): Person {
  const { store } = service;
  const place = { AccountId: home.ParentId ?? home.Id, ChurchServiceIds: [home.Id], HomeChurchId: home.Id };
  const person = store.add(people, { ...store.all(people)[0], ...place, FamilyId: null, Birthdate: '1980-01-01', ...parts });
  addUser(store, { UserName: `u${person.Id}`, Email: '', PasswordHash: '', MemberId: person.Id }, home, role);
  return person;
}

/** Signed in anew, since the clock jumps by days. */
function as(personId: number): TestClient {
  const { store } = service;
  const user = store.find(users, ({ MemberId }) => MemberId === personId)!;
  const tokens = signIn({ store, accessTokenSeconds: 3600 } as Surroundings, user.Id, false);
  return TestClient.withToken(service, JSON.parse(tokens).access_token);
}

const staff = (method: string, body?: unknown, at = church) =>
  body === undefined
    ? as(staffId).get(`${at.Id}/Core/Election/${method}`)
    : as(staffId).post(`${at.Id}/Core/Election/${method}`, body);
const act = (who: Person, method: string, body: object) =>
  as(who.Id).post(`Member/Election/${method}`, { ElectionChurchId, ...body });
const ask = (who: Person, method: string) => as(who.Id).get(`Member/Election/${method}?electionChurchId=${ElectionChurchId}`);
const nominate = (who: Person, whom: Person[]) => act(who, 'Nominate', { ElectorNomineesIds: ids(whom) });
const candidacy = ({ Id }: Person) =>
  service.store.find(candidates, (one) => one.MemberId === Id && one.ElectionChurchId === ElectionChurchId)?.Id ?? 0;
const vote = (who: Person, whom: Person[]) => act(who, 'Elect', { CandidateIds: whom.map(candidacy) });
const details = async (): Promise<ElectionDetailsVm> => (await staff(`GetElectionDetails?electionId=${electionId}`)).ResultData;
const save = (parts: object, at = church) => staff('SaveElection', { Name: 'Board', ...DAYS, ...parts }, at);

/** The office looks at nobody's record for that. */
async function putEverybodyIntoGroup(): Promise<void> {
  const ExtraInfo = JSON.stringify({ data: { groupsIds: service.store.all(groups)[0].Id, manageOptions: 1 } });
  const sent = { OperationType: BulkOperationType.AddOrRemoveToGroups, SelectAll: true, ExtraInfo };
  expect((await as(staffId).post('Core/Member/ListMembers', sent)).Type).toBe('success');
}

async function sheet(method: string, body: unknown = { ElectionId: electionId }): Promise<string[][]> {
  const response = await as(staffId).fetch(`Core/Election/${method}`, body);
  return readSpreadsheet({ name: 'sheet.xlsx', type: '', bytes: new Uint8Array(await response.arrayBuffer()) });
}

/** Eight get six nominations each; a ninth gets five. */
async function reachVetting(): Promise<void> {
  for (const [place, who] of folk.entries()) {
    const whom = place < 6 ? folk.slice(0, 4) : folk.slice(4, 8);
    expect((await nominate(who, place < 5 ? [...whom, folk[8]] : whom)).Type).toBe('success');
  }
  service.moveClock(DAYS.VetNomineesStartDate);
}

/** Seven accept; the eighth never answers. */
async function reachElectionDay(): Promise<void> {
  await reachVetting();
  for (const who of folk.slice(0, 7)) await act(who, 'ChangeCandidateStatus', { CandidateId: candidacy(who), Status: Accept });
  service.moveClock(DAYS.ElectionDate);
}

beforeEach(async () => {
  service = await startForTest();
  service.moveClock(DAYS.NominationStartDate);
  church = named('Grace Church');
  staffId = service.store.find(users, ({ UserName }) => UserName === 'admin@demo.church')!.MemberId;
  folk = Array.from({ length: 12 }, (_, place) =>
    addPerson({
      Name: { FirstName: 'Voter', SecondName: `N${place}`, ThirdName: '', FourthName: '' },
      Mobile: `+1 202 555 01${10 + place}`,
    }),
  );
  electionId = (await save({})).ResultData[0].Id;
  ElectionChurchId = churchesOf(service.store, electionId)[0].Id;
});
afterEach(() => service.stop());

test('only a proper nomination of a grown member counts, on its days and once', async () => {
  const [eighteen, seventeen, twenty] = ['2009-03-01', '2009-03-02', '2006-03-02'].map((Birthdate) => addPerson({ Birthdate }));
  const wrong: [Person, Person[]][] = [
    [folk[0], []],
    [folk[0], folk.slice(0, 7)],
    [folk[0], [folk[1], folk[1]]],
    [folk[0], [twenty]],
    [folk[0], [addPerson({ IsArchived: true })]],
    [folk[0], [addPerson({}, named('St. Mark'))]],
    [seventeen, [folk[1]]],
    [addPerson({ Birthdate: null }), [folk[1]]],
    [addPerson({ IsPendingApproval: true }), [folk[1]]],
    [addPerson({}, named('St. Mark')), [folk[1]]],
  ];
  for (const [place, [who, whom]] of wrong.entries()) expect((await nominate(who, whom)).Type, `case ${place}`).toBe('error');
  const both = await Promise.all([nominate(eighteen, [folk[1]]), nominate(eighteen, [folk[2]])]);
  expect(both.map(({ Type }) => Type).sort()).toEqual(['error', 'success']);
  service.moveClock(`${DAYS.NominationEndDate}T23:50`);
  expect((await nominate(folk[0], folk.slice(0, 6))).Type).toBe('success');
  service.moveClock(DAYS.VetNomineesStartDate);
  expect((await nominate(folk[1], [folk[2]])).Type).toBe('error');
  expect(service.store.all(nominations).filter((one) => one.ElectionId === electionId)).toHaveLength(2);
});

test("staff who are named as an election's admins read it in their church, and no other", async () => {
  const leader = service.store.find(users, ({ UserName }) => UserName === 'leader@demo.church')!;
  const idsRead = async () => {
    const { ResultData } = await as(leader.MemberId).get('Core/Election/ListElections');
    return (ResultData ?? []).map(({ Id }: { Id: number }) => Id);
  };
  expect(await idsRead()).not.toContain(electionId);
  const [held] = churchesOf(service.store, electionId);
  service.store.save(electionChurches, { ...held, AdminIds: [leader.MemberId] });
  expect(await idsRead()).toContain(electionId);
  const details = await as(leader.MemberId).get(`Core/Election/GetElectionDetails?electionId=${electionId}`);
  expect(details.ResultData.ElectionName).toBe('Board');
  expect((await as(leader.MemberId).post('Core/Election/DeleteElection', electionId)).Type).toBe('error');
});

test('the age counts by the birthdate that the church has, not by one that the member wrote since the start', async () => {
  const young = addPerson({ Birthdate: '2010-01-01' });
  const write = (by: number, path: string) =>
    as(by).post(path, { Id: young.Id, Name: young.Name, Gender: 1, Birthdate: '1990-01-01' });
  expect((await write(young.Id, 'Member/Profile/Update')).Type).toBe('success');
  expect((await nominate(young, [folk[1]])).Type).toBe('error');
  service.store.save(people, { ...service.store.get(people, young.Id)!, Birthdate: null });
  expect((await write(staffId, 'Core/Member/Update')).Type).toBe('success');
  expect((await nominate(young, [folk[1]])).Type).toBe('success');
});

test.each([
  ['had none', null, 'success'],
  ['had another', '2010-01-01', 'error'],
])(
  'a birthdate that a member wrote since the start, where the church %s, and the office then saves',
  async (_, Birthdate, outcome) => {
    const person = addPerson({ Birthdate });
    const written = { Id: person.Id, Name: person.Name, Gender: 1, Birthdate: '1990-01-01' };
    await as(person.Id).post('Member/Profile/Update', written);
    await putEverybodyIntoGroup();
    expect((await nominate(person, [folk[1]])).Type).toBe('error');
    await as(staffId).post('Core/Member/Update', written);
    expect((await nominate(person, [folk[1]])).Type).toBe(outcome);
  },
);

test.each([
  ['by themselves is refused', () => TestClient.visitor(service), '', 'error'],
  ['while a member is signed in is refused', () => as(folk[0].Id), '', 'error'],
  ['at the office takes part', () => as(staffId), '', 'success'],
  ['and was accepted by the office takes part', () => TestClient.visitor(service), 'accepts', 'success'],
  ['and whose family the office saved takes part', () => TestClient.visitor(service), 'saves', 'success'],
])('whoever registered after the start %s', async (_, client, office, outcome) => {
  const { store } = service;
  const EnableAutoApproval = office !== 'accepts';
  store.save(churchServices, { ...church, Registration: { IsCustom: true, IsNewAllowed: true, IsExistingAllowed: true } });
  saveAccessSettings(store, church.Id, { ...accessSettingsOf(store, church.Id), EnableAutoApproval });
  const FamilyMembers = ['Late', 'Later'].map((FirstName) => ({
    Name: { FirstName, SecondName: 'Comer' },
    Email: `${FirstName}@example.org`,
    Birthdate: '1980-01-01',
    FamilyRole: 2,
  }));
  expect((await client().post('Member/Accounts/RegisterFamilyMembers', { FamilyMembers })).Type).toBe('success');
  const [late, later] = FamilyMembers.map((sent) => store.find(people, ({ Email }) => Email === sent.Email)!);
  if (!EnableAutoApproval) await as(staffId).post(`Core/MemberAccessSettings/AcceptPendingApproval/${late.Id}`, 0);
  const sent = ({ Id, Name, Birthdate }: Person) => ({ Id, Name, Gender: 1, Birthdate });
  const Address = { Model: { ...late.Address, AddressLine: '1 Mill Lane' }, ApplyOnAllFamilyMembers: true };
  if (office === 'saves') await as(staffId).post('Core/Member/Update', { ...sent(late), Address });
  // What relatives change in each other's records says nothing of the office, also when one of them moves out afterwards.
  const left = [{ IsCurrentMember: true, MemberId: late.Id, FamilyId: late.FamilyId, FamilyRole: 2 }];
  for (const changed of [sent(later), { ...sent(late), FamilyMembers: left }])
    expect((await as(late.Id).post('Member/Profile/Update', changed)).Type).toBe('success');
  expect(store.get(people, later.Id)!.FamilyId).not.toBe(late.FamilyId);
  addUser(store, { UserName: 'later', Email: '', PasswordHash: '', MemberId: later.Id }, church, memberRole(store, church));
  await putEverybodyIntoGroup();
  for (const one of [late, later]) expect((await nominate(one, [folk[1]])).Type).toBe(outcome);
});

test.each([
  ['voter n3', ['Voter N3']],
  ['(202) 555-0114', ['Voter N4']],
  ['٢٠٢٥٥٥٠١١٤', ['Voter N4']],
  ['0114', []],
  ['vo', []],
  ['王伟', ['伟王']],
])('a search for "%s" finds %j', async (text, names) => {
  addPerson({ Name: { FirstName: '伟', SecondName: '王', ThirdName: '', FourthName: '' } });
  const query = new URLSearchParams({ SearchText: text, ElectionChurchId: `${ElectionChurchId}` });
  const { ResultData } = await as(folk[0].Id).get(`Member/Election/GetMembersAllowedToBeNominated?${query}`);
  expect(ResultData.map(({ FullName }: { FullName: string }) => FullName)).toEqual(names);
});

test('six nominations make a candidate, who is told once, answers only for themselves and stays removed', async () => {
  await reachVetting();
  await save({ Id: electionId, Name: 'Renamed' });
  service.moveClock(DAYS.VetNomineesEndDate);
  expect((await details()).Candidates.map(({ MemberId }) => MemberId)).toEqual(ids(folk.slice(0, 8)));
  const told = (who: Person) =>
    notificationsOf(service.store, service.store.find(users, (one) => one.MemberId === who.Id)!.Id).length;
  expect([told(folk[0]), told(folk[8])]).toEqual([1, 0]);

  const answer = async (who: Person, of: Person, Status: CandidateStatus) =>
    (await act(who, 'ChangeCandidateStatus', { CandidateId: candidacy(of), Status })).Type;
  const remove = async (of: Person, RejectionReason = 'Employed here') =>
    (await staff('ChangeCandidateStatus', { CandidateId: candidacy(of), Status: Reject, RejectionReason })).Type;
  expect(await answer(folk[1], folk[0], Accept)).toBe('error');
  expect((await act(folk[1], 'AddCandidateBio', { CandidateId: candidacy(folk[0]), Bio: 'Not mine' })).Type).toBe('error');
  expect(await answer(folk[0], folk[0], Reject)).toBe('error');
  expect([await remove(folk[0], ' '), await remove(folk[0]), await answer(folk[0], folk[0], Accept)]).toEqual([
    'error',
    'success',
    'error',
  ]);
  expect(await answer(folk[1], folk[1], Accept)).toBe('success');
  service.moveClock(DAYS.DisplayNomineesStartDate);
  expect([await answer(folk[1], folk[1], Accept), await remove(folk[2])]).toEqual(['error', 'success']);
  service.moveClock(DAYS.ElectionDate);
  expect(await remove(folk[3])).toBe('error');
});

test('a nominee who was recorded twice is asked once the records are merged', async () => {
  for (const [place, who] of folk.slice(2, 8).entries()) await nominate(who, [folk[place % 2]]);
  service.moveClock(DAYS.VetNomineesStartDate);
  expect(candidacy(folk[0])).toBe(0);
  movePersonRecords(service.store, folk[1].Id, folk[0].Id);
  service.moveClock(DAYS.VetNomineesEndDate);
  expect((await details()).Candidates).toMatchObject([{ MemberId: folk[0].Id, VotesCount: 6 }]);
});

test('after a pause that outlasted vetting, whoever was not asked is, and answers until election day', async () => {
  for (const who of folk.slice(1, 8)) await nominate(who, folk.slice(0, 2));
  const turnTo = (Status: ElectionStatus) => staff('ChangeElectionStatus', { Id: electionId, Status });
  const accept = async (who: Person) =>
    (await act(who, 'ChangeCandidateStatus', { CandidateId: candidacy(who), Status: Accept })).Type;
  await turnTo(ElectionStatus.Paused);
  service.moveClock(DAYS.DisplayNomineesStartDate);
  expect(candidacy(folk[0])).toBe(0);
  await turnTo(ElectionStatus.Published);
  service.moveClock(`${DAYS.DisplayNomineesEndDate}T20:00`);
  expect(await accept(folk[0])).toBe('success');
  service.moveClock(DAYS.ElectionDate);
  expect(await accept(folk[1])).toBe('error');
  const { Candidates } = (await ask(folk[9], 'GetMemberElectionCandidates')).ResultData;
  expect(Candidates).toMatchObject([{ FullName: 'Voter N0' }]);
});

test('a vote names up to six of those who accepted, on election day and once', async () => {
  await reachElectionDay();
  for (const whom of [[], folk.slice(0, 7), [folk[0], folk[0]], [folk[7]], [folk[8]]])
    expect((await vote(folk[9], whom)).Type).toBe('error');
  expect((await vote(addPerson({ Birthdate: '2015-01-01' }), [folk[0]])).Type).toBe('error');
  const both = await Promise.all([vote(folk[9], [folk[0]]), vote(folk[9], [folk[0]])]);
  expect(both.map(({ Type }) => Type).sort()).toEqual(['error', 'success']);
  expect((await ask(folk[9], 'GetMemberElectionCandidates')).ResultData.Candidates).toMatchObject([{ FullName: 'Voter N0' }]);

  await staff('ChangeElectionStatus', { Id: electionId, Status: ElectionStatus.Paused });
  expect((await vote(folk[10], [folk[0]])).Type).toBe('error');
  await staff('ChangeElectionStatus', { Id: electionId, Status: ElectionStatus.Published });
  for (const day of [DAYS.DisplayNomineesEndDate, '2027-03-12']) {
    service.moveClock(day);
    expect((await vote(folk[10], [folk[0]])).Type).toBe('error');
  }
  expect(service.store.all(ballots).filter((one) => one.ElectionId === electionId)).toHaveLength(1);
});

test('nobody learns a count before the result day; then the result is the recount, and survives a merge', async () => {
  await reachElectionDay();
  const before = await details();
  await vote(folk[9], folk.slice(0, 6));
  await vote(folk[10], [...folk.slice(0, 5), folk[6]]);
  await vote(folk[11], [folk[1]]);
  service.moveClock('2027-03-12');
  expect(await details()).toEqual(before);
  expect(await sheet('ExportFinalResult')).toEqual([['Name', 'Votes', 'Status']]);
  expect(await ask(folk[9], 'GetFinalResult')).toMatchObject({ Type: 'error', ResultData: null });
  expect(await sheet('ExportElectors')).toContainEqual(['Voter N11', '+1 202 555 0121']);

  service.moveClock(DAYS.ResultDate);
  const result = async () =>
    (await ask(folk[9], 'GetFinalResult')).ResultData.ElectedPersons.map(
      (one: { Name: string; NominationCount: number }) => `${one.Name.slice(6)}:${one.NominationCount}`,
    );
  expect(await result()).toEqual(['N1:3', 'N0:2', 'N2:2', 'N3:2', 'N4:2', 'N5:1', 'N6:1']);
  expect((await sheet('ExportElectionStatistics', electionId))[1].slice(2, 7)).toEqual(['12', '9', '8', '7', '3']);
  movePersonRecords(service.store, folk[6].Id, folk[5].Id);
  expect(await result()).toEqual(['N1:3', 'N0:2', 'N2:2', 'N3:2', 'N4:2', 'N5:2']);
});

test('a merge leaves one vote and opens no ballot; an announced result stays', async () => {
  await reachElectionDay();
  for (const place of [0, 1, 2, 3]) await vote(folk[8 + place], [folk[place]]);
  const merge = (gone: Person, kept: Person) => {
    service.store.removeWhere(users, ({ MemberId }) => MemberId === gone.Id);
    movePersonRecords(service.store, gone.Id, kept.Id);
  };
  merge(folk[9], folk[8]);
  merge(folk[8], folk[7]);
  expect((await ask(folk[7], 'GetMemberElectionCandidates')).ResultData).toMatchObject({
    IsMemberElectedCandidates: true,
    Candidates: [],
  });
  expect((await vote(folk[7], [folk[0]])).Type).toBe('error');
  service.moveClock(DAYS.ResultDate);
  merge(folk[10], folk[11]);
  expect((await details()).FinalResult.map(({ Name }) => Name)).toEqual(['Voter N0', 'Voter N2', 'Voter N3']);
  expect((await ask(folk[11], 'GetMemberElectionCandidates')).ResultData.Candidates).toMatchObject([{ FullName: 'Voter N3' }]);
});

test.each([
  [
    'before the result day leaves the place to the next',
    DAYS.ElectionDate,
    ['Voter N1', 'Voter N2', 'Voter N3', 'Voter N4', 'Voter N5', 'Voter N6'],
  ],
  [
    'after it keeps the place without a name',
    DAYS.ResultDate,
    ['Deleted person', 'Voter N1', 'Voter N2', 'Voter N3', 'Voter N4', 'Voter N5, tied', 'Voter N6, tied'],
  ],
])('somebody elected who is erased %s', async (_, day, board) => {
  await reachElectionDay();
  for (const place of [8, 9]) await vote(folk[place], folk.slice(0, 5));
  await vote(folk[10], [folk[5], folk[6]]);
  service.moveClock(day);
  erasePersonRecords(service.store, folk[0].Id);
  service.store.remove(people, folk[0].Id);
  service.moveClock(DAYS.ResultDate);
  const [, ...rows] = await sheet('ExportFinalResult');
  expect(rows.map(([name, , status]) => (status ? `${name}, tied` : name))).toEqual(board);
});

test('after the first vote, moving election day neither lets the result out nor changes the ballot', async () => {
  await reachElectionDay();
  await vote(folk[9], [folk[0]]);
  expect((await save({ Id: electionId, ElectionDate: '2027-03-15', ResultDate: '2027-03-16' })).Type).toBe('success');
  service.moveClock('2027-03-13');
  const refused = [
    await save({ Id: electionId, ElectionDate: '2027-03-12', ResultDate: '2027-03-13' }),
    await staff('ChangeCandidateStatus', { CandidateId: candidacy(folk[0]), Status: Reject, RejectionReason: 'Too popular' }),
    await act(folk[0], 'AddCandidateBio', { CandidateId: candidacy(folk[0]), Bio: 'New promises' }),
  ];
  expect(refused.map(({ Type }) => Type)).toEqual(['error', 'error', 'error']);
});

test('renaming a finished election makes no new candidate', async () => {
  for (const who of folk.slice(1, 7)) await nominate(who, [folk[0]]);
  service.store.save(people, { ...folk[0], IsArchived: true });
  service.moveClock(DAYS.ResultDate);
  service.store.save(people, folk[0]);
  await save({ Id: electionId, Name: 'Renamed' });
  service.moveClock('2027-03-14');
  expect((await details()).Candidates).toEqual([]);
});

test.each([
  ['no name', { Name: ' ' }],
  ['a missing day', { ResultDate: null }],
  ['stages that overlap', { ElectionDate: DAYS.DisplayNomineesEndDate }],
  ['a past stage moved', { NominationStartDate: '2027-02-01' }],
])('a save with %s changes nothing', async (_, parts) => {
  service.moveClock(DAYS.VetNomineesStartDate);
  const before = service.store.get(elections, electionId);
  expect((await save({ Id: electionId, ...parts })).Type).toBe('error');
  expect(service.store.get(elections, electionId)).toEqual(before);
});

test("in a diocese each church has its own count, and one church's staff can't touch the other's", async () => {
  const [diocese, mark, mary] = ['Diocese of Riverside', 'St. Mark', 'St. Mary'].map(named);
  const [ofMark, ofMary] = [addPerson({}, mark), addPerson({}, mary)];
  const entries = (...places: ChurchService[]) => ({ ChurchAdmins: places.map(({ Id }) => ({ ChurchId: Id, Members: [] })) });
  const foreignAdmin = { ChurchAdmins: [{ ChurchId: mark.Id, Members: [{ Key: folk[0].Id }] }] };
  for (const wrong of [entries(), entries(church), foreignAdmin]) expect((await save(wrong, diocese)).Type).toBe('error');
  const [{ Id }] = (await save(entries(mark, mary), diocese)).ResultData;
  ElectionChurchId = churchesOf(service.store, Id)[1].Id;
  expect((await nominate(ofMark, [ofMary])).Type).toBe('error');
  expect((await nominate(ofMary, [ofMary])).Type).toBe('success');
  expect((await save({ Id, ...entries(mark) }, diocese)).Type).toBe('error');

  const administrator = service.store.find(roles, (role) => role.AccountId === diocese.Id && role.Name === 'Administrator')!;
  staffId = addPerson({}, mark, administrator).Id;
  expect((await staff(`GetElectionDetails?electionId=${Id}`, undefined, mark)).ResultData.Nominations).toEqual([]);
  const refused = [
    await staff(`GetElectionDetails?electionId=${Id}&churchServiceId=${mary.Id}`, undefined, mark),
    await staff(`GetElectionMemberData?memberId=${ofMary.Id}`, undefined, mark),
    await staff('DeleteElection', Id, mark),
  ];
  expect(refused.map(({ Type }) => Type)).toEqual(['error', 'error', 'error']);
});
