/*
 * Makes up the people of a demo church, family by family, until the wanted number is reached. For
 * each family a shared style and a list of roles are drawn, and every role then becomes a stored
 * person with contacts, photo, work or school and custom fields. All draws come from one random
 * source, so their order matters: adding, removing or moving one changes everybody made after it.
 * Dates are reckoned from the world's today.
 */
import { FamilyRole, Gender, SocialStatus } from '@app/core/enums/enums';
import { ChurchService } from '../admin/records';
import { daysFrom, dayText } from '../framework/days';
import { Store } from '../framework/store';
import { chosen, LookupList } from '../people/lookups';
import { emptyPerson } from '../people/new-person';
import { families, HomeAddress, people, Person } from '../people/records';
import { avatar } from './avatar';
import { DemoFields } from './fields';
import { arabic, coptic, latinNames, NameStock } from './names';
import { Random } from './random';

const STREETS = [
  'King Street',
  'Prince Street',
  'Duke Street',
  'Cameron Street',
  'Oronoco Street',
  'Pitt Street',
  'Henry Street',
  'Russell Road',
];
const TOWN_CENTRE = { latitude: 38.8148, longitude: -77.061 };
/**
 * In degrees, the furthest a home may lie from the centre in latitude and in longitude.
 */
const TOWN_RADIUS = 0.025;

/** Nobody has looked yet where a new person's home lies. */
const NOT_ON_THE_MAP = { Latitude: null, Longitude: null, GeoFormattedAddress: '' };

const JOBS = [
  'Teacher',
  'Nurse',
  'Engineer',
  'Accountant',
  'Electrician',
  'Designer',
  'Physician',
  'Carpenter',
  'Lawyer',
  'Driver',
];
const SCHOOLS = ['Riverside High School', 'Old Town Elementary', 'Potomac College'];
const LEVELS = ['Primary School', 'High School', 'College', 'University'];
const SCHOOL_AGES = { from: 6, to: 17 };
/** The grade of a six-year-old; the first ones stand for no grade and for kindergarten. */
const FIRST_GRADE = 4;

const ADULT = 18;
const SHARE_WITH_PHOTO = 0.75;
const SHARE_OF_COPTIC_FAMILIES = 0.35;
const SHARE_IN_YOUTH = 0.8;

export interface Population {
  store: Store;
  random: Random;
  today: Date;
  fields: DemoFields;
}

/**
 * What the members of one household have in common, drawn once for each family.
 */
interface FamilyStyle {
  names: NameStock;
  surname: string;
  address: HomeAddress;
  telephone: string;
}

/** Fills the church service with families until it has the number of people. */
export function addPeople(world: Population, service: ChurchService, youth: ChurchService | null, count: number): Person[] {
  const made: Person[] = [];
  // The places still free are passed on, so the last family cannot exceed the count. A family has
  // at least one person, which brings the loop to an end.
  while (made.length < count) made.push(...addFamily(world, service, youth, count - made.length));
  return made;
}

function addFamily(world: Population, service: ChurchService, youth: ChurchService | null, room: number): Person[] {
  const { store, random } = world;
  const style = familyStyle(world, service);
  // The chance is drawn even when there is room for one person only, so the room does not change
  // how many draws this line takes.
  const isCouple = random.chance(0.8) && room > 1;
  const parentAge = random.integer(27, 78);
  // Two children are twice as likely as any other number, because 2 is listed twice. The room caps
  // the draw: a couple with three places left has one child at most. From 60 on, no children are
  // listed and no number is drawn.
  const childCount = parentAge < 60 ? Math.min(random.pick([0, 1, 2, 2, 3, 4]), room - (isCouple ? 2 : 1)) : 0;
  // In a couple the primary person is the man. Somebody without a spouse is a man in six cases out
  // of ten.
  const firstGender = random.chance(0.6) || isCouple ? Gender.Male : Gender.Female;
  const roles: [FamilyRole, Gender, number][] = [[FamilyRole.Primary, firstGender, parentAge]];
  // The spouse is between five years younger and two years older: next to a parent of 40, from 35
  // to 42.
  if (isCouple) roles.push([FamilyRole.Spouse, Gender.Female, parentAge - random.integer(-2, 5)]);
  for (let child = 0; child < childCount; child++) {
    // A parent of 50 gets children from 12 to 26, so some are grown up. For a parent of 27 the
    // difference can fall below zero, and the age is then held at 0.
    roles.push([FamilyRole.Child, random.pick([Gender.Male, Gender.Female]), Math.max(parentAge - random.integer(24, 38), 0)]);
  }
  // Somebody living alone gets no family record, and the role below becomes `NotInFamily`. The
  // family belongs to the parent account, or to the service itself if it has no parent.
  const familyId = roles.length > 1 ? store.add(families, { AccountId: service.ParentId ?? service.Id }).Id : null;
  // Drawn once so that both spouses share the date. With a parent of 50 the wedding was 1 to 26
  // years ago, so that parent was at least 24.
  const marriageDate = isCouple ? randomDay(world, random.integer(1, Math.max(parentAge - 24, 1))) : null;
  return roles.map(([role, gender, age]) => {
    const isMarried = isCouple && role !== FamilyRole.Child;
    return addPerson(world, service, youth, style, {
      FamilyId: familyId,
      FamilyRole: familyId ? role : FamilyRole.NotInFamily,
      Gender: gender,
      Birthdate: randomDay(world, age),
      SocialStatus: isMarried ? SocialStatus.Married : SocialStatus.Single,
      MarriageDate: isMarried ? marriageDate : null,
    });
  });
}

function familyStyle({ random }: Population, service: ChurchService): FamilyStyle {
  const names = random.chance(SHARE_OF_COPTIC_FAMILIES) ? coptic : latinNames;
  const line = `${random.integer(1, 480)} ${random.pick(STREETS)}`;
  // Turns a draw from 0 to 1 into an offset between minus and plus the radius: 0.75 becomes 0.0125
  // degrees.
  const spread = () => (random.next() - 0.5) * 2 * TOWN_RADIUS;
  return {
    names,
    surname: random.pick(names.family),
    telephone: `703 555 ${random.digits(4)}`,
    address: {
      CountryId: service.CountryId,
      CityId: service.CityId,
      AreaId: service.AreaId,
      AreaName: service.AreaName,
      AddressLine: line,
      Building: '',
      Floor: '',
      Flat: '',
      Directions: '',
      ZipCode: random.pick(['22301', '22302', '22304', '22314']),
      Latitude: round(TOWN_CENTRE.latitude + spread()),
      Longitude: round(TOWN_CENTRE.longitude + spread()),
      GeoFormattedAddress: `${line}, ${service.AreaName}`,
    },
  };
}

/**
 * What the family decides about a person. The birth date must be there, since the age is read from
 * it.
 */
type Known = Pick<Person, 'FamilyId' | 'FamilyRole' | 'Gender' | 'SocialStatus' | 'MarriageDate'> & { Birthdate: string };

function addPerson(
  world: Population,
  service: ChurchService,
  youth: ChurchService | null,
  { names, surname, address, telephone }: FamilyStyle,
  known: Known,
): Person {
  const { store, random, today } = world;
  // Only calendar years are compared, which gives back the very age that `addFamily` drew, whether
  // or not the birthday has passed this year.
  const age = today.getFullYear() - Number(known.Birthdate.slice(0, 4));
  const firstName = random.pick(known.Gender === Gender.Male ? names.male : names.female);
  // Asks which stock was used instead of looking the name up, because George is in both and would
  // otherwise get a half-filled native name.
  const nativeName = names === coptic ? `${arabic(firstName)} ${arabic(surname)}` : '';
  // From 12 to 24, about four in five also belong to the youth service, if there is one. They keep
  // their own church and get the youth service added.
  const isInYouth = youth !== null && age >= 12 && age < 25 && random.chance(SHARE_IN_YOUTH);
  const joined = randomDay(world, random.integer(0, Math.min(age, 20)));
  const empty = emptyPerson(store, service);
  // Whoever joined in the current year counts as new and keeps the address but loses its place on
  // the map.
  const isNew = joined.startsWith(String(today.getFullYear()));
  // Later spreads win: the blank person first, then what the family decided, then the values drawn
  // here, and last work, school and custom fields.
  return store.add(people, {
    ...empty,
    ...known,
    Name: { FirstName: firstName, SecondName: surname, ThirdName: '', FourthName: nativeName },
    ChurchServiceIds: isInYouth ? [...empty.ChurchServiceIds, youth.Id] : empty.ChurchServiceIds,
    Address: isNew ? { ...address, ...NOT_ON_THE_MAP } : address,
    Telephone: telephone,
    Mobile: age >= 14 ? `571 555 ${random.digits(4)}` : null,
    Email: age >= 16 ? `${firstName}.${surname}${random.integer(1, 99)}@example.org`.toLowerCase() : '',
    PhotoPath: random.chance(SHARE_WITH_PHOTO) ? addPhoto(world, known.Gender, age) : null,
    JoinDate: joined,
    BaptismDate: known.FamilyRole === FamilyRole.Child ? known.Birthdate : null,
    CreatedOn: `${joined}T10:00:00.000Z`,
    ...workAndSchool(world, empty, age),
    ...ownFields(world, age),
  });
}

/**
 * From 23 on a person has a job, from 6 to 17 a school. Younger children and those from 18 to 22
 * get neither.
 */
function workAndSchool({ store, random }: Population, empty: Omit<Person, 'Id'>, age: number): Partial<Person> {
  const choice = (list: LookupList, names: string[]) => chosen(store, empty.AccountId, list, { Name: random.pick(names) });
  if (age >= ADULT + 5) return { WorkInfo: { WorkPlace: '', Job: choice('Jobs', JOBS) } };
  const isAtSchool = age >= SCHOOL_AGES.from && age <= SCHOOL_AGES.to;
  if (!isAtSchool) return {};
  // The grade rises by one with each year of age: 4 at six, 8 at ten.
  return {
    EducationInfo: {
      ...empty.EducationInfo,
      EducationType: choice('EducationTypes', LEVELS.slice(0, 2)),
      EducationPlace: choice('EducationPlaces', SCHOOLS),
      GradeValue: FIRST_GRADE + age - SCHOOL_AGES.from,
    },
  };
}

function ownFields({ random, fields, today }: Population, age: number): Partial<Person> {
  const value = (field: { Id: number }, Value: unknown) => ({ ChurchServiceMemberFieldId: field.Id, FieldKey: field.Id, Value });
  // Decided once, so that the transport choice and the pick-up note agree: only those who need a
  // lift have both the second choice and the note.
  const needsLift = age > 70 && random.chance(0.5);
  // The two serving choices come from separate ranges, 1 to 2 and 3 to 5, so they can never be the
  // same.
  return {
    CustomFieldList: [
      value(fields.size, [random.integer(1, 4)]),
      value(fields.transport, [needsLift ? 2 : 1]),
      ...(age >= ADULT && random.chance(0.4) ? [value(fields.serving, [random.integer(1, 2), random.integer(3, 5)])] : []),
    ],
    CustomFieldText: needsLift ? [value(fields.pickUp, 'At the front door')] : [],
    CustomFieldNumbers: random.chance(0.1) ? [value(fields.choirYears, random.integer(1, 15))] : [],
    CustomFieldDates: random.chance(0.3) ? [value(fields.firstVisit, dayText(daysFrom(today, -random.integer(10, 4000))))] : [],
  };
}

/**
 * The path is drawn before the picture, and `avatar` gets the same random source. The file is put
 * in the store under the path that the person then carries.
 */
function addPhoto({ store, random }: Population, gender: Gender, age: number): string {
  const path = `/api/files/${random.digits(20)}.svg`;
  store.addFile(path, { name: 'photo.svg', type: 'image/svg+xml', bytes: new TextEncoder().encode(avatar(random, gender, age)) });
  return path;
}

/** Some day of the year that lies so many years back, but not after today. */
function randomDay({ random, today }: Population, yearsAgo: number): string {
  const year = today.getFullYear() - yearsAgo;
  // Stopping at the 28th gives a day that exists in every month, so no date slips into the next
  // one.
  const day = new Date(year, random.integer(0, 11), random.integer(1, 28));
  return dayText(day > today ? today : day);
}

/**
 * Keeps five decimal places.
 */
const round = (degrees: number): number => Math.round(degrees * 1e5) / 1e5;
