import {
  BulkOperationType,
  FamilyRole,
  Gender,
  GroupSearchType,
  MemberPhotoSearchType,
  ServiceType,
  SocialStatus,
  UsersSearchType,
} from '@app/core/enums/enums';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import type { MemberFilter } from './filter-fields';
import { customFields } from './member-fields';
import { valueOf } from './own-fields';
import { people, Person } from './records';

let service: RunningService;
let admin: TestClient;
beforeAll(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterAll(() => service.stop());

const { In, Out } = GroupSearchType;
const fieldId = (name: string) => service.store.find(customFields, (field) => field.Alias === name)!.Id;
const youth = () => service.store.find(churchServices, (one) => one.ServiceType === ServiceType.Ministry)!.Id;
const own = (name: string, rest: object) => [{ ChurchServiceMemberFieldId: fieldId(name), ...rest }];
const year = (day: string | null) => Number(day?.slice(0, 4));

/** What is asked, as the client sends it, and whom it must find. */
const cases: [string, () => Partial<MemberFilter>, (person: Readonly<Person>) => boolean][] = [
  ['women', () => ({ Gender: [Gender.Female] }), (one) => one.Gender === Gender.Female],
  ['people with a photo', () => ({ MemberPhotoSearchType: MemberPhotoSearchType.HasPhoto }), (one) => !!one.PhotoPath],
  ['a ministry', () => ({ MinistrySearchType: In, Ministries: [youth()] }), (one) => one.ChurchServiceIds.includes(youth())],
  ['any ministry', () => ({ MinistrySearchType: In, Ministries: [] }), (one) => one.ChurchServiceIds.length > 1],
  [
    'one ministry and no other',
    () => ({ MinistrySearchType: In, Ministries: [youth()], OnlyExistInTheSelectedMinistries: true }),
    (one) => one.ChurchServiceIds.includes(youth()) && one.ChurchServiceIds.length === 2,
  ],
  ['no ministry', () => ({ MinistrySearchType: Out, Ministries: [] }), (one) => one.ChurchServiceIds.length === 1],
  [
    'births of some years',
    () => ({ BirthdateFrom: '1970-01-01T00:00', BirthdateTo: '1999-12-31T00:00' }),
    (one) => year(one.Birthdate) >= 1970 && year(one.Birthdate) <= 1999,
  ],
  ['the married', () => ({ SocialStatus: SocialStatus.Married }), (one) => one.SocialStatus === SocialStatus.Married],
  ['children', () => ({ FamilyRoles: [FamilyRole.Child] }), (one) => one.FamilyRole === FamilyRole.Child],
  ['a zip code', () => ({ ZipCode: '22304' }), (one) => one.Address.ZipCode === '22304'],
  ['a job', () => ({ WorkInfoJobId: 1, WorkInfoJobName: 'Teacher' }), (one) => one.WorkInfo.Job.Name === 'Teacher'],
  ['grades', () => ({ GradeValues: [4, 5, 6, 7, 8] }), ({ EducationInfo: { GradeValue: grade } }) => grade >= 4 && grade <= 8],
  ['no e-mail address', () => ({ MissingDataList: ['Email'] }), (one) => !one.Email],
  [
    'users',
    () => ({ UsersSearchType: UsersSearchType.User }),
    (one) => service.store.all(users).some((user) => user.MemberId === one.Id),
  ],
  [
    'a choice of an own field',
    () => ({ CustomFieldLists: own('T-Shirt Size', { Value: [1, 2] }) }),
    (one) => [1, 2].includes((valueOf(one, fieldId('T-Shirt Size')) as number[])?.[0]),
  ],
  [
    'a number of an own field',
    () => ({ CustomFieldNumbers: own('Years in the Choir', { From: 3 }) }),
    (one) => Number(valueOf(one, fieldId('Years in the Choir'))) >= 3,
  ],
  [
    'a day of an own field',
    () => ({ CustomFieldDates: own('First Visit', { From: null, To: '2024-06-30' }) }),
    (one) => String(valueOf(one, fieldId('First Visit')) ?? '9') <= '2024-06-30',
  ],
];

async function found(filter: Partial<MemberFilter>): Promise<Readonly<Person>[]> {
  const sent = { OperationType: BulkOperationType.List, SelectAll: true, Page: 1, PageSize: 50, ...filter };
  const { Data } = await admin.post<{ Data: { Id: number }[] }>('Core/Member/ListMembers', sent);
  return Data.map(({ Id }) => service.store.get(people, Id)!);
}

test.each(cases)('the advanced search finds %s', async (_, filter, isMeant) => {
  const meant = (await found({})).filter(isMeant);
  expect(meant.length).toBeGreaterThan(0);
  expect(await found({ IsAdvancedSearch: true, ...filter() })).toEqual(meant);
});

test('everybody has either booked lately or not', async () => {
  const booked = await found({ IsAdvancedSearch: true, BookAtLeastOnceSince: 30 });
  const others = await found({ IsAdvancedSearch: true, DidntBookSince: 30 });
  expect(booked).toHaveLength(30);
  expect(others).toEqual((await found({})).filter((one) => !booked.some(({ Id }) => Id === one.Id)));
});

test('who was added in the evening was added on that day, for the search and on the dashboard', async () => {
  const [newest] = (await found({})).sort((a, b) => b.CreatedOn.localeCompare(a.CreatedOn));
  const newPeople = async () => {
    const { ResultData } = await admin.get('Core/Dashboard/GetDashboardWidgets');
    return ResultData.find(({ Model }: { Model: { Widget: string } }) => Model.Widget === 'newPeople').CardValue.CardValue;
  };
  const addedOn = async (CreatedOn: string) => {
    service.store.save(people, { ...newest, CreatedOn });
    return newPeople();
  };
  const inMay = await addedOn('2026-05-31T16:00:00.000Z');
  // Ten in the evening of 31 May.
  expect(await addedOn('2026-06-01T02:00:00.000Z')).toBe(inMay);
  const lastOfMay = await found({ IsAdvancedSearch: true, CreationDateFrom: '2026-05-31', CreationDateTo: '2026-05-31' });
  expect(lastOfMay.map(({ Id }) => Id)).toContain(newest.Id);
});

test.each<[string, Partial<MemberFilter>]>([
  ['an address', { IsAdvancedSearch: true, AddressLine: '12 شارع المدرسه' }],
  ['a zip code', { IsAdvancedSearch: true, ZipCode: '11511' }],
  ['a national id', { SearchText: '٢٩٠٠١٠١٨٨٠٠٠٠٩' }],
])('%s finds its person in whichever way Arabic is typed', async (_, filter) => {
  const [person] = await found({});
  const Address = { ...person.Address, AddressLine: '١٢ شارع المدرسة', ZipCode: '١١٥١١' };
  service.store.save(people, { ...person, SSN: '29001018800009', Address });
  expect((await found(filter)).map(({ Id }) => Id)).toEqual([person.Id]);
});
