function named<Name extends string>(...names: Name[]): { readonly [Key in Name]: Key } {
  return Object.fromEntries(names.map((name) => [name, name])) as { [Key in Name]: Key };
}

/** Keys of a person's system fields, as the field configuration and the role editor name them. */
export const MemberFields = named(
  'Name',
  'Photo',
  'BirthDate',
  'Gender',
  'Mobile',
  'Email',
  'Telephone',
  'Facebook',
  'Job',
  'WorkPlace',
  'TalentsAndHobbies',
  'EducationType',
  'Qualification',
  'Grades',
  'EducationPlace',
  'CityName',
  'AreaName',
  'ZipCode',
  'Address',
  'AddressLine',
  'Building',
  'Floor',
  'Flat',
  'Directions',
  'FatherName',
  'Church',
  'Deacon',
  'SocialStatus',
  'JoinDate',
  'MarriageDate',
  'EngagementDate',
  'GroupName',
  'Note',
  'FamilyMember',
  'SSN',
  'BaptismDate',
  'BaptismLocation',
  'HideFromMemberDirectory',
);

export const Gender = named('Male', 'Female');

/** Placeholders of message templates; the server fills them in when it sends the message. */
export const FormFields = {
  firstName: '[FIRST_NAME]',
  lastName: '[LAST_NAME]',
  email: '[EMAIL]',
  loginUrl: '[LOGIN_URL]',
  userName: '[USER_NAME]',
  password: '[PASSWORD]',
  formName: '[FORM_NAME]',
} as const;

export const Paths = {
  /** What the server sends in place of a missing photo's path. */
  Unknown: 'Unknown',
  /** Marks the photo path of a guest giver. */
  guest: 'guest',
  DefaultPhoto: 'assets/images/Unknown.png',
  ChurchDefaultPhoto: 'assets/images/church-default-photo.png',
  guestPhoto: 'assets/images/guest.png',
  productIcon: 'assets/images/favico.png',
} as const;

/** The keys of a person's school grade that stand for none. */
export const GradeKey = { none: 1, graduated: 16 } as const;

export const Address = { egyptCountryId: 6 } as const;
