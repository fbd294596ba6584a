import { readFileSync } from 'node:fs';
import writeExcelFile from 'write-excel-file/node';
import { Constants } from '@app/core/constants/constants';
import { roles } from '../account/records';
import { attendances } from '../attendance/records';
import { amountOf } from '../contributions/books';
import { envelopes, funds, gifts } from '../contributions/records';
import { churchEvents } from '../events/records';
import { readSpreadsheet } from '../framework/read-spreadsheet';
import { groups, people, Person } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

let service: RunningService;
let admin: TestClient;
let [edith, mina]: Person[] = [];

function addPerson(FirstName: string, SecondName: string, Mobile: string | null = null): Person {
  const sunday = service.store.find(churchEvents, ({ Name }) => Name === 'Sunday Service')!;
  const other = service.store.find(people, (one) => !one.IsContact && one.ChurchServiceIds.includes(sunday.ChurchServiceId))!;
  const Name = { FirstName, SecondName, ThirdName: '', FourthName: '' };
  return service.store.add(people, { ...other, Name, Mobile, Email: '', FamilyId: null, GroupIds: [] });
}

/** Without the marks that keep a quoted cell's direction. */
const plain = (texts: string[]) => texts.map((text) => text.replace(/[\u2068\u2069]/g, ''));

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  edith = addPerson('Edith', 'Quill');
  addPerson('مينا', 'إسحق', '01115550000');
  mina = addPerson('مينا', 'إسحق', '+20 100 555 0123');
  await admin.post('Core/Contribution/SaveEnvelope', { MemberId: edith.Id, EnvelopeNumber: 907 });
});
afterEach(() => service.stop());

describe('contributions', () => {
  const upload = (name: string, content: BlobPart) => admin.upload('Core/ImportContribution/UploadDataFile', name, content);
  const summary = async () => (await admin.get('Core/ImportContribution/GetImportContributionsSummary')).ResultData;
  const runImport = () => admin.get('Core/ImportContribution/ImportContributions');
  const sample = (name: string) => readFileSync(`service/imports/samples/${name}`);

  // Both samples were saved by LibreOffice.
  it.each(['gifts.xlsx', 'gifts.csv'])('stores of %s what its summary says, once', async (name) => {
    const before = service.store.all(gifts).length;
    await upload(name, sample(name));
    const { Errors, Warnings, ...figures } = await summary();
    expect(figures).toEqual({
      Contributions: 5,
      ContributionsAmount: '$1,310.79',
      People: 2,
      PeopleContributions: 3,
      PeopleContributionsAmount: '$1,250.80',
      Contacts: 1,
      ContactsContributions: 1,
      ContactsContributionsAmount: '$19.99',
      AnonymousContributors: 1,
      AnonymousAmount: '$40.00',
      FundsToBeCreated: 1,
      NewContacts: 1,
    });
    expect(plain(Errors)).toEqual([expect.stringMatching(/^Row 8 .*not a date/), expect.stringMatching(/^Row 9 .*"-5"/)]);
    expect(Warnings).toHaveLength(2);
    expect(service.store.all(gifts)).toHaveLength(before);

    expect([(await runImport()).Type, (await runImport()).Type]).toEqual(['success', 'error']);
    const stored = service.store.all(gifts).slice(before);
    const contact = service.store.find(people, ({ Name }) => Name.FirstName === 'يوسف' && Name.SecondName === 'حنا')!;
    expect(stored.map((gift) => [gift.Date, gift.MemberId, amountOf(gift), gift.CheckNo])).toEqual([
      ['2025-03-01', edith.Id, 1250.5, '000417'],
      ['2025-03-02', edith.Id, 0.1, ''],
      ['2025-03-02', mina.Id, 0.2, ''],
      ['2025-03-09', null, 40, ''],
      ['2025-03-09', contact.Id, 19.99, ''],
    ]);
    expect(contact.IsContact).toBe(true);
    expect(service.store.all(funds).at(-1)!.Name).toBe('Organ Repair');

    await upload(name, sample(name));
    expect(await summary()).toMatchObject({ Contributions: 0, NewContacts: 0, Errors: { length: 7 } });
  });

  it.each(['en', 'es'])(
    'finds nothing new in an own export (%s), and brings back a deleted gift with all its funds',
    async (by) => {
      admin.language = by;
      const own = await admin.fetch('Core/Contribution/ExportContribution/', { GroupByOption: 1 });
      admin.language = 'en';
      const file = new Uint8Array(await own.arrayBuffer());
      await upload('Contributions.xlsx', file);
      const { Contributions, Errors } = await summary();
      expect([Contributions, plain(Errors).at(-2)]).toEqual([0, expect.stringContaining('already recorded')]);
      const split = service.store.find(gifts, ({ Lines }) => Lines.length > 1)!;
      service.store.remove(gifts, split.Id);
      await upload('Contributions.xlsx', file);
      expect(await summary()).toMatchObject({ Contributions: 1 });
      await runImport();
      expect(service.store.all(gifts).at(-1)!.Lines).toEqual(expect.arrayContaining(split.Lines));
    },
  );

  it('finds the rows by their headings on any sheet, and takes no one sheet for all', async () => {
    const gift = [
      ['Date', 'Name', 'Amount'],
      ['2025-03-01', 'Edith Quill', '5'],
    ];
    const send = async (...sheets: string[][][]) =>
      upload('gifts.xlsx', new Uint8Array(await writeExcelFile(sheets.map((data) => ({ data }))).toBuffer()));
    expect((await send([['Please read this first']], gift, [['Fund'], ['Roof']])).Type).toBe('success');
    expect(await summary()).toMatchObject({ Contributions: 1 });
    expect((await send([['Notes']], gift, gift)).Message).toContain('several sheets');
  });

  it('a corrected file brings only what is missing, also for somebody who may not read the books', async () => {
    const file = (...rows: string[]) => upload('a.csv', ['Date,Name,Amount,Note', ...rows].join('\n'));
    const [five, anonymous] = ['2025-03-01,Edith Quill,5,', '2025-03-01,,20,'];
    await file(five, anonymous, anonymous, '2025-13-01,Edith Quill,7,');
    await summary();
    await runImport();
    for (const role of service.store.all(roles)) {
      const { Constructs, Permissions } = Constants.Security;
      service.store.save(roles, { ...role, Permissions: { ...role.Permissions, [Constructs.Contributions]: [Permissions.Add] } });
    }
    await file('2025-03-01,"Quill, Edith",5,', `${five}Evening`, anonymous, anonymous, anonymous, '2025-03-13,Edith Quill,7,');
    expect(await summary()).toMatchObject({ Contributions: 3, ContributionsAmount: '$32.00', Errors: { length: 3 } });
  });

  it('tells of the earlier amount where a corrected one would stand beside it', async () => {
    const file = (amount: number) =>
      upload('a.csv', `Date,Name,Amount\n2025-03-01,Edith Quill,${amount}\n2025-03-02,Edith Quill,7`);
    await file(5);
    await summary();
    await runImport();
    await file(50);
    expect(plain((await summary()).Warnings)).toEqual([expect.stringMatching(/^Row 2: The books also have \$5\.00 /)]);
  });

  it('doubts a row that stands twice, and books a check once', async () => {
    const rows = ['20,,', '20,,', '20,,Evening', '30,417,', '30,417,', '30,418,', '30,417,Second check', '40,0,', '40,0,'];
    await upload(
      'a.csv',
      ['Name,Date,Amount,Check Number,Note', ...rows.map((row) => `Edith Quill,2025-03-01,${row}`)].join('\n'),
    );
    const { Contributions, Warnings, Errors } = await summary();
    expect(Contributions).toBe(8);
    const repeated = [3, 10].map((row) => expect.stringMatching(`^Row ${row}: .*same giver, date and amount`));
    expect(plain(Warnings)).toEqual(repeated);
    expect(plain(Errors)).toEqual([expect.stringMatching(/^Row 6 is left out: .*already recorded/)]);
    await runImport();
    await upload('a.csv', 'Name,Date,Amount,Check Number\nEdith Quill,2025-03-01,30,417\nEdith Quill,2025-03-01,30,417');
    expect(await summary()).toMatchObject({ Contributions: 0 });
  });

  it('knows people whose family name comes first, and by other apostrophes and without accents', async () => {
    const [james] = [addPerson('James', 'Thomas'), addPerson('Thomas', 'James')];
    const jose = addPerson('José', "O'Brien");
    const rows = ['"Thomas, James",', '"O’Brien, Jose",', '"Vale, Jo",5.71555E+09'];
    await upload('a.csv', ['Date,Amount,Fund,Name,Mobile Phone', ...rows.map((row) => `2025-03-01,5,Roof,${row}`)].join('\n'));
    expect(plain((await summary()).Warnings).at(-1)).toMatch(/^Row 4: "5.71555E\+09" is not a phone number/);
    await runImport();
    const [first, second, third] = service.store.all(gifts).slice(-3);
    expect([first.MemberId, second.MemberId]).toEqual([james.Id, jose.Id]);
    expect(service.store.get(people, third.MemberId)).toMatchObject({
      Name: { FirstName: 'Jo', SecondName: 'Vale' },
      Mobile: null,
    });
  });

  it('finds people without accents, and books nothing for somebody whose name has others', async () => {
    const hung = addPerson('Hùng', 'Quỳnh');
    await upload('a.csv', 'Date,Amount,Name\n2025-03-01,5,Hung Quynh\n2025-03-01,6,Hưng Quỳnh\n2025-03-01,7,Hứng Quỳnh');
    await summary();
    await runImport();
    const givers = service.store
      .all(gifts)
      .slice(-3)
      .map(({ MemberId }) => MemberId);
    expect([givers[0], new Set(givers).size]).toEqual([hung.Id, 3]);
  });

  it('keeps strangers of one name apart, and tells what it passes over or doubts', async () => {
    const rows = [
      'Jo Vale,,',
      'Jo Vale,a@example.org,',
      'Jo Vale,b@example.org,',
      'Jo Vale,A@example.org,',
      'Jo Vale,,',
      'Noah Reed,,5715550199',
    ];
    addPerson('Noah', 'Reed', '5715550100');
    await upload(
      'a.csv',
      ['Date,Amount,Fund Name,Name,Email,Mobile Phone', ...rows.map((row) => `2025-03-01,5,Roof,${row}`)].join('\n'),
    );
    const { Warnings, Errors, NewContacts } = await summary();
    expect([NewContacts, plain(Errors)]).toEqual([2, [expect.stringMatching(/^Row 6 .*Several people/)]]);
    expect(plain(Warnings).join()).toMatch(/column "Fund Name" is not imported.*Row 7: "Noah Reed" has another/);
    await runImport();
    const givers = service.store
      .all(gifts)
      .slice(-5, -1)
      .map(({ MemberId }) => service.store.get(people, MemberId)!.Email[0]);
    expect(givers).toEqual(['a', 'a', 'b', 'a']);
  });

  it.each([
    ['مينا اسحق,,,5', 'Several people'],
    [',908,,5', 'Nobody has the envelope number 908'],
    ['مينا اسحق,907,,5', 'belongs to Edith Quill'],
    ['Edith Quill,,Barter,5', 'no payment method "Barter"'],
    ['Edith Quill,,', '"1.234" can be two amounts', '1.234'],
    ['Edith Quill,,,3', 'don\'t add up to "5"'],
  ])('guesses nothing about the row %s', async (cells, reason, amount = '5') => {
    await upload('gifts.csv', `Date,Amount,Name,Envelope Number,Method,Missions\n2025-03-01,${amount},${cells}`);
    const { Contributions, Errors } = await summary();
    expect([Contributions, plain(Errors)]).toEqual([0, [expect.stringContaining(reason)]]);
  });

  it('asks which day is meant where a column mixes two orders', async () => {
    await upload('gifts.csv', 'Date,Name,Amount\n13/05/2025,,1\n05/14/2025,,2\n03/04/2025,,3');
    const { Contributions, Errors } = await summary();
    const reasons = [/^Row 2 .*not a date/, /^Row 4 .*"03\/04\/2025" can be two days/].map((one) => expect.stringMatching(one));
    expect([Contributions, plain(Errors)]).toEqual([1, reasons]);
    await upload('gifts.csv', 'Date,Name,Amount\n2025-01-03,,1\n15/03/2025,,2');
    expect(plain((await summary()).Warnings)).toEqual([expect.stringMatching(/such as January 3, 2025, .*"15\/03\/2025"/)]);
  });

  it.each<[string, BlobPart, string]>([
    ['empty.csv', '', 'no rows'],
    ['template.csv', 'Date,Name,Amount', 'no rows'],
    ['cut.xlsx', sample('gifts.xlsx').subarray(0, 900), 'could not be read'],
    ['foreign.csv', 'Title,Author\nPsalms,David', 'no column "Date"'],
    ['twice.csv', 'Date,Name,Amount,Amount\n2025-03-01,,1,2', '"Amount" twice'],
    ['comma.csv', 'Date,Name,Amount\n2025-03-01,,1,250.50', 'Row 2 has more cells'],
    ['quotes.csv', `Date\n"${'""'.repeat(5e6)}`, 'could not be read'],
    ['huge.csv', new Uint8Array(11 * 2 ** 20), 'larger than 10 MB'],
    ['long.csv', `Date,Name,Amount${'\n1,,1'.repeat(50_001)}`, 'more than 50000 rows'],
  ])('says what is wrong with %s', async (name, content, message) => {
    expect(await upload(name, content)).toMatchObject({ Type: 'error', Message: expect.stringContaining(message) });
  });

  it('imports nothing when another file or a deleted person has outdated the summary', async () => {
    const before = service.store.all(gifts).length;
    await upload('a.csv', 'Date,Name,Amount\n2025-03-01,Edith Quill,5');
    await summary();
    await upload('b.csv', 'Date,Name,Amount\n2025-03-01,Edith Quill,500');
    expect((await runImport()).Type).toBe('error');
    await summary();
    service.store.save(people, { ...edith, IsDeleted: true });
    expect((await runImport()).Type).toBe('error');
    expect(service.store.all(gifts)).toHaveLength(before);
  });
});

it('envelope numbers go to those who are found, each number once', async () => {
  const rows = [
    `${mina.Id},مينا إسحق,0500`,
    ',Edith Quill,500',
    ',Edith Quill,907',
    `${mina.Id},Nobody Here,501`,
    ',Edith Quill,x',
    ',Edith Quill,',
  ];
  await admin.upload('Core/ImportEnvelopes/UploadDataFile', 'e.csv', ['رقم الشخص,الاسم,رقم الظرف', ...rows].join('\n'));
  const { ResultData } = await admin.get('Core/ImportEnvelopes/GetImportEnvelopesSummary');
  expect(ResultData).toMatchObject({ TotalRecords: 5, Envelopes: 1, Errors: { length: 4 } });
  await admin.get('Core/ImportEnvelopes/ImportEnvelopes');
  expect(service.store.all(envelopes).at(-1)).toMatchObject({ MemberId: mina.Id, EnvelopeNumber: 500 });
});

it('attendance comes back through its template, for the days of the event only', async () => {
  const { Id } = service.store.find(churchEvents, ({ Name }) => Name === 'Sunday Service')!;
  const response = await admin.fetch('Meetings/ImportAttendance/ExportTemplate', {
    EventId: Id,
    From: '2026-05-30',
    To: '2026-06-14',
  });
  const [headings, ...rows] = await readSpreadsheet({ name: '', type: '', bytes: new Uint8Array(await response.arrayBuffer()) });
  expect(headings).toEqual(['Person ID', 'Name', '2026-05-31', '2026-06-07', '2026-06-14']);
  const [number, name] = rows.find(([id]) => id === String(mina.Id))!;
  const filled = [
    `${headings},06/08/2026,Remark`,
    `${number},${name},+,+,+,+,new`,
    ',edith quill,,+',
    ',Edith Quill,x,+',
    ',Nobody Here,+',
  ];
  await admin.upload('Meetings/ImportAttendance/UploadDataFile', 'a.csv', filled.join('\n'), { id: Id });
  const { ResultData } = await admin.get('Meetings/ImportAttendance/GetImportAttendanceSummary');
  expect({
    ...ResultData,
    InvalidDates: plain(ResultData.InvalidDates),
    InvalidMembers: plain(ResultData.InvalidMembers),
  }).toEqual({
    CountOfRecords: 3,
    DatesAndCount: [
      { Key: 1, Value: '05/31/2026' },
      { Key: 2, Value: '06/07/2026' },
    ],
    InvalidDates: ['05/31/2026 (only + counts, but row 4 has "x")', '06/14/2026 (in the future)', '06/08/2026'],
    InvalidMembers: ['Row 5 is left out: "Nobody Here" was not found.'],
  });
  const before = service.store.all(attendances).length;
  await admin.get('Meetings/ImportAttendance/ImportAttendance');
  expect(
    service.store
      .all(attendances)
      .slice(before)
      .map((one) => [one.MemberId, one.CheckinDate]),
  ).toEqual([
    [mina.Id, '2026-05-31T10:00:00'],
    [mina.Id, '2026-06-07T10:00:00'],
    [edith.Id, '2026-06-07T10:00:00'],
  ]);
  await admin.upload('Meetings/ImportAttendance/UploadDataFile', 'a.csv', filled.join('\n'), { id: Id });
  await admin.get('Meetings/ImportAttendance/GetImportAttendanceSummary');
  expect((await admin.get('Meetings/ImportAttendance/ImportAttendance')).Message).toMatch(/imported: 0. Already there: 3/);
});

it('phone contacts join the groups without doubling anybody, all of them or none', async () => {
  const GroupsIds = [service.store.find(groups, (one) => one.ChurchServiceId === edith.HomeChurchId)!.Id];
  const noah = { FullName: 'Noah van Berg', Mobile: '5715550188', Birthday: 'Fri Jan 05 1990' };
  const before = service.store.all(people).length;
  await admin.post('Core/Import/UploadContacts', [noah, { FullName: 'Broken', PhotoFile: 'no picture' }]);
  expect((await admin.post('Core/Import/ImportDataFile', {})).Type).toBe('error');
  expect(service.store.all(people)).toHaveLength(before);

  await admin.post('Core/Import/UploadContacts', [noah, noah, { FullName: 'مينا إسحق', Mobile: '01005550123' }]);
  expect((await admin.post('Core/Import/ImportDataFile', { GroupsIds })).Message).toBe('People imported: 1. Already there: 2.');
  expect(service.store.all(people).slice(before)).toMatchObject([
    { Name: { FirstName: 'Noah', SecondName: 'van Berg' }, Birthdate: '1990-01-05', GroupIds: GroupsIds },
  ]);
  expect(service.store.get(people, mina.Id)!.GroupIds).toEqual(GroupsIds);
  expect((await admin.post('Core/Import/ImportDataFile', {})).Type).toBe('error');
});
