import { MemberFields } from '@app/core/constants/fields';
import { SocialStatus } from '@app/core/enums/enums';
import type { MemberModel, NamedReference } from '../records/member-model';
import type { MemberFormValue } from './member-form-value';

/** Errors of a field and their texts; the first that applies shows. */
type Messages = readonly (readonly [error: string, textKey: string])[];

interface FieldBase {
  /** The key of the right to it; empty for the names, which everybody fills in. */
  memberField: string;
  label: string;
}

interface TextField extends FieldBase {
  kind: 'text';
  type?: 'email' | 'tel' | 'url';
  maxLength: number;
  messages?: Messages;
}

/** An item of a list or a text of one's own, kept in the record with its id. */
interface ReferenceField extends FieldBase {
  kind: 'reference';
  list: 'Jobs' | 'EducationTypes' | 'Qualifications' | 'EducationPlaces' | 'Churches';
  reference: (member: MemberModel) => NamedReference;
  /** For members it is a text with suggestions: typing filters nothing. */
  isTextForMembers?: true;
}

interface DateField extends FieldBase {
  kind: 'date';
  date: 'Birthdate' | 'MarriageDate' | 'EngagementDate' | 'BaptismDate' | 'JoinDate';
}

interface SelectField extends FieldBase {
  kind: 'select';
  list: 'GradesList' | 'SocialStatusList';
  /** The key that stands for no choice. */
  none: number;
  keep: (member: MemberModel, value: number) => void;
}

export type ProfileField = TextField | ReferenceField | DateField | SelectField;

const ofField = (name: string) => `manageMemberFields.fields.${name}`;
const required = 'validationsMsg.required';
const requiredOnly: Messages = [
  ['required', required],
  ['pattern', required],
];

const text = (memberField: string, more: Partial<TextField> = {}): TextField => ({
  kind: 'text',
  memberField,
  label: ofField(memberField),
  maxLength: 250,
  messages: requiredOnly,
  ...more,
});
const name = (label: string): TextField => ({ kind: 'text', memberField: '', label, maxLength: 100 });
const date = (label: string, field: DateField['date'], memberField = label): DateField => ({
  kind: 'date',
  memberField,
  label: ofField(label),
  date: field,
});
const reference = (
  memberField: string,
  list: ReferenceField['list'],
  of: ReferenceField['reference'],
  more: Partial<ReferenceField> = {},
): ReferenceField => ({ kind: 'reference', memberField, label: ofField(memberField), list, reference: of, ...more });

/** The fields of the person form that are drawn alike, by their control's name. */
export const PROFILE_FIELDS = {
  firstName: name(ofField('FirstName')),
  secondName: name(ofField('SecondName')),
  thirdName: name(ofField('ThirdName')),
  fourthName: name(ofField('FourthName')),

  mobile: text(MemberFields.Mobile, {
    type: 'tel',
    maxLength: 50,
    messages: [
      ['required', required],
      ['minlength', 'global.MobileNumberNotValid'],
      ['maxlength', 'global.MobileNumberNotValid'],
      ['pattern', 'global.MobileNumberNotValid'],
    ],
  }),
  telephone: text(MemberFields.Telephone, {
    type: 'tel',
    maxLength: 50,
    label: 'member.Phone',
    messages: [
      ['required', required],
      ['pattern', 'member.numbersOnly'],
      ['minlength', 'member.TelephoneLength'],
    ],
  }),
  facebook: text(MemberFields.Facebook, { type: 'url', maxLength: 500 }),
  email: text(MemberFields.Email, {
    type: 'email',
    label: 'common.Email',
    messages: [
      ['required', required],
      ['pattern', 'global.InvalidEmailAddress'],
      ['emailTaken', 'global.EmailAlreadyExist'],
    ],
  }),
  ssn: text(MemberFields.SSN, {
    type: 'tel',
    maxLength: 50,
    messages: [
      ['required', required],
      ['pattern', 'member.ssnEnglishNumbersOnly'],
      ['minlength', 'member.ssnLength'],
      ['maxlength', 'member.ssnLength'],
      ['ssnInUse', 'member.ssnInUse'],
    ],
  }),
  birthdate: date(MemberFields.BirthDate, 'Birthdate'),

  job: reference(MemberFields.Job, 'Jobs', (member) => member.WorkInfo.Job, { isTextForMembers: true }),
  workPlace: text(MemberFields.WorkPlace),
  talentsAndHobbies: text(MemberFields.TalentsAndHobbies, { maxLength: 2000 }),
  educationType: reference(MemberFields.EducationType, 'EducationTypes', (member) => member.EducationInfo.EducationType),
  qualification: reference(MemberFields.Qualification, 'Qualifications', (member) => member.EducationInfo.Qualification),
  educationPlace: reference(MemberFields.EducationPlace, 'EducationPlaces', (member) => member.EducationInfo.EducationPlace),
  gradeValue: {
    kind: 'select',
    memberField: MemberFields.Grades,
    label: ofField('Grades'),
    list: 'GradesList',
    none: 1,
    keep: (member, grade) => (member.EducationInfo.GradeValue = grade),
  },

  socialStatus: {
    kind: 'select',
    memberField: MemberFields.SocialStatus,
    label: ofField('SocialStatus'),
    list: 'SocialStatusList',
    none: SocialStatus.Unknown,
    keep: (member, status) => (member.SocialStatus = status),
  },
  // These two come and go with the status, and so does the right to them.
  marriageDate: date('MarriageDate', 'MarriageDate', MemberFields.SocialStatus),
  engagementDate: date('EngagementDate', 'EngagementDate', MemberFields.SocialStatus),

  fatherName: text(MemberFields.FatherName),
  church: reference(MemberFields.Church, 'Churches', (member) => member.SpiritualInfo.Church),
  bishopDonor: text(MemberFields.Deacon, { label: ofField('BishopDonor') }),
  baptismDate: date(MemberFields.BaptismDate, 'BaptismDate'),
  baptismLocation: text(MemberFields.BaptismLocation),
  joinDate: date(MemberFields.JoinDate, 'JoinDate'),
} as const satisfies Partial<Record<keyof MemberFormValue, ProfileField>>;

export type ProfileFieldName = keyof typeof PROFILE_FIELDS;
