import { Constants } from '@app/core/constants/constants';
import { Person } from './records';

export type SystemField = keyof typeof Constants.MemberFields;

type PersonParts = Omit<Person, 'Id'>;
type Outer = 'WorkInfo' | 'EducationInfo' | 'SpiritualInfo' | 'Address';
type Part = keyof PersonParts | { [Name in Outer]: `${Name}.${keyof Person[Name] & string}` }[Outer];

/** Where a person's record keeps each standard field. Whoever may not read or change a field leaves these parts alone. */
export const fieldParts: Record<SystemField, readonly Part[]> = {
  Name: ['Name'],
  Photo: ['PhotoPath'],
  BirthDate: ['Birthdate'],
  Gender: ['Gender'],
  Mobile: ['Mobile', 'UnsubscribeSms'],
  Email: ['Email', 'UnsubscribeEmails'],
  Telephone: ['Telephone'],
  Facebook: ['Facebook'],
  Job: ['WorkInfo.Job'],
  WorkPlace: ['WorkInfo.WorkPlace'],
  TalentsAndHobbies: ['TalentsAndHobbies'],
  EducationType: ['EducationInfo.EducationType'],
  Qualification: ['EducationInfo.Qualification'],
  Grades: ['EducationInfo.GradeValue', 'EducationInfo.GraduationYear'],
  EducationPlace: ['EducationInfo.EducationPlace'],
  CityName: ['Address.CountryId', 'Address.CityId'],
  AreaName: ['Address.AreaId', 'Address.AreaName'],
  ZipCode: ['Address.ZipCode'],
  Address: ['Address.Latitude', 'Address.Longitude', 'Address.GeoFormattedAddress'],
  AddressLine: ['Address.AddressLine'],
  Building: ['Address.Building'],
  Floor: ['Address.Floor'],
  Flat: ['Address.Flat'],
  Directions: ['Address.Directions'],
  FatherName: ['SpiritualInfo.FatherName'],
  Church: ['SpiritualInfo.Church'],
  Deacon: ['SpiritualInfo.IsDeacon', 'SpiritualInfo.Rank', 'SpiritualInfo.BishopDonor', 'RankText'],
  SocialStatus: ['SocialStatus'],
  JoinDate: ['JoinDate'],
  MarriageDate: ['MarriageDate'],
  EngagementDate: ['EngagementDate'],
  GroupName: ['GroupIds'],
  Note: [],
  FamilyMember: [],
  SSN: ['SSN'],
  BaptismDate: ['BaptismDate'],
  BaptismLocation: ['BaptismLocation'],
  HideFromMemberDirectory: ['UnsubscribeFromMemberDirectory'],
};

export const addressFields = (Object.keys(fieldParts) as SystemField[]).filter((field) =>
  fieldParts[field].some((part) => part.startsWith('Address.')),
);

export function copyField(field: SystemField, from: PersonParts, to: PersonParts): void {
  for (const part of fieldParts[field]) setPart(to, part, getPart(from, part));
}

export function getPart(person: PersonParts, part: string): unknown {
  const [outer, inner] = part.split('.');
  const value = (person as unknown as Record<string, Record<string, unknown>>)[outer];
  return inner ? value[inner] : value;
}

export function setPart(person: PersonParts, part: string, value: unknown): void {
  const [outer, inner] = part.split('.');
  const record = person as unknown as Record<string, unknown>;
  if (inner) record[outer] = { ...(record[outer] as object), [inner]: value };
  else record[outer] = value;
}
