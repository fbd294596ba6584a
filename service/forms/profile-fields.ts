import type { KeyValue } from '@app/core/data/key-value';
import { CONTROL_KINDS, takesAnswer } from '@app/core/enums/control-kinds';
import { ControlType, Gender, MemberEntryType, MemberFieldKey } from '@app/core/enums/enums';
import type { MemberFieldConfiguration } from '@app/core/state/member-fields';
import type { AnswerType } from '@app/forms/records/user-entry';
import type { AddressValue } from '@app/people/address/address-value';
import { VALUE_LISTS } from '@app/people/records/member-model';
import type { NameFieldValue } from '@app/shared/custom-fields/field-config';
import { Call } from '../framework/call';
import { genders, gradeList, socialStatusList } from '../people/choice-lists';
import { fieldParts, getPart, setPart, SystemField } from '../people/field-parts';
import { chosen, LookupList } from '../people/lookups';
import { fieldConfigurations } from '../people/member-fields';
import { valueOf } from '../people/own-fields';
import { areaList, countryName, stateList } from '../people/places';
import { Choice, Person } from '../people/records';
import { Answer, FormField } from './records';

export type PersonParts = Omit<Person, 'Id'>;

/** How a field of a person's profile is asked for on a form. */
interface Mapping {
  control: ControlType;
  choices?: (call: Call) => KeyValue<number, string>[];
  /** The profile's value in the shape of an answer; empty or nothing when it has none. */
  read(person: Readonly<Person>, call: Call): Answer | null | undefined;
  /** Sets whole parts of `person`, never inner ones: it may be a shallow copy of a stored record. */
  write(person: PersonParts, answer: Answer, call: Call): void;
}

export interface ProfileField extends Pick<Mapping, 'read' | 'write'> {
  /** The field as it is placed on a form. */
  model: FormField;
  /** What the caller's role may do with it. */
  config: MemberFieldConfiguration;
}

/** A form has no switches, the one kind whose answer it couldn't keep. */
export const answerType = (control: ControlType): AnswerType => CONTROL_KINDS[control].answer as AnswerType;

const plain = (field: SystemField, control = ControlType.TextField): Mapping => ({
  control,
  read: (person) => getPart(person, fieldParts[field][0]) as string | null,
  write: (person, answer) => setPart(person, fieldParts[field][0], answer),
});

const oneOf = (field: SystemField, control: ControlType, choices: Mapping['choices']): Mapping => ({
  control,
  choices,
  read: (person) => [getPart(person, fieldParts[field][0]) as number],
  write: (person, answer) => setPart(person, fieldParts[field][0], (answer as number[])[0]),
});

/** The church's own lists are not shown to strangers; they type the value. */
const typed = (field: SystemField, list: LookupList): Mapping => ({
  control: ControlType.TextField,
  read: (person) => (getPart(person, fieldParts[field][0]) as Choice).Name,
  write: (person, answer, { store, accountId }) =>
    setPart(person, fieldParts[field][0], chosen(store, accountId, list, { Name: answer as string })),
});

const name: Mapping = {
  control: ControlType.Name,
  read: ({ Name }) => ({
    firstName: Name.FirstName,
    lastName: Name.SecondName,
    thirdName: Name.ThirdName,
    fourthName: Name.FourthName,
  }),
  write(person, answer) {
    const { firstName, lastName, thirdName, fourthName } = answer as NameFieldValue;
    person.Name = {
      FirstName: firstName || person.Name.FirstName,
      SecondName: lastName || person.Name.SecondName,
      ThirdName: thirdName || person.Name.ThirdName,
      FourthName: fourthName || person.Name.FourthName,
    };
  },
};

const address: Mapping = {
  control: ControlType.Address,
  read: ({ Address: { Latitude: _a, Longitude: _b, GeoFormattedAddress: _c, ...parts } }, call) => ({
    ...parts,
    CountryName: countryName(parts.CountryId, call.language),
    CityName: stateList(parts.CountryId).find(({ Key }) => Key === parts.CityId)?.Value ?? null,
  }),
  write(person, answer, { store }) {
    const sent = answer as AddressValue;
    const country = sent.CountryId ?? person.Address.CountryId;
    const isKnownState = stateList(country).some(({ Key }) => Key === sent.CityId);
    const CityId = isKnownState ? sent.CityId! : person.Address.CityId;
    person.Address = {
      CountryId: isKnownState ? country : person.Address.CountryId,
      CityId,
      AreaId: areaList(store, CityId).some(({ Key }) => Key === sent.AreaId) ? sent.AreaId : null,
      AreaName: sent.AreaName ?? '',
      AddressLine: sent.AddressLine ?? '',
      Building: sent.Building ?? '',
      Floor: sent.Floor ?? '',
      Flat: sent.Flat ?? '',
      Directions: sent.Directions ?? '',
      ZipCode: sent.ZipCode ?? '',
      // The pin on the map marked the old address.
      Latitude: null,
      Longitude: null,
      GeoFormattedAddress: '',
    };
  },
};

/** In the order of the builder's palette. */
const STANDARD: Partial<Record<SystemField, Mapping>> = {
  Name: name,
  Email: plain('Email', ControlType.Email),
  Mobile: plain('Mobile', ControlType.Phone),
  Telephone: plain('Telephone', ControlType.Phone),
  Gender: oneOf('Gender', ControlType.RadioGroup, (call) =>
    ([Gender.Male, Gender.Female] as const).map((Key) => ({ Key, Value: call.say(genders[Key]) })),
  ),
  BirthDate: plain('BirthDate', ControlType.DateField),
  Address: address,
  SocialStatus: oneOf('SocialStatus', ControlType.Select, socialStatusList),
  MarriageDate: plain('MarriageDate', ControlType.DateField),
  Job: typed('Job', 'Jobs'),
  WorkPlace: plain('WorkPlace'),
  TalentsAndHobbies: plain('TalentsAndHobbies', ControlType.TextArea),
  Grades: oneOf('Grades', ControlType.Select, gradeList),
  EducationPlace: typed('EducationPlace', 'EducationPlaces'),
  Qualification: typed('Qualification', 'Qualifications'),
  Church: typed('Church', 'Churches'),
  BaptismDate: plain('BaptismDate', ControlType.DateField),
  BaptismLocation: plain('BaptismLocation'),
};

/** A form doesn't ask for a profile's files. */
function ownField({ FieldConfigurationDto: dto }: MemberFieldConfiguration): Mapping | undefined {
  const { ChurchServiceMemberFieldId: id, ControlType: control } = dto;
  const type = answerType(control);
  if (!takesAnswer(dto) || type === MemberEntryType.File) return undefined;
  const list = VALUE_LISTS[type];
  return {
    control,
    choices: () => dto.MemberFieldListValues,
    read: (person) => valueOf(person, id) as Answer | null,
    write(person, Value) {
      const others = person[list].filter((value) => value.ChurchServiceMemberFieldId !== id);
      person[list] = [...others, { ChurchServiceMemberFieldId: id, FieldKey: dto.MemberFieldId, Value }];
    },
  };
}

/** The fields of a profile that the church service's forms can ask for, by their `ChurchServiceMemberFieldId`. */
export function profileFields(call: Call): Map<number, ProfileField> {
  const shown = fieldConfigurations(call.store, call.churchService, call.access?.role).filter(
    (config) => config.FieldConfigurationDto.IsShown,
  );
  const standard = Object.keys(STANDARD).flatMap((key) =>
    shown.filter((config) => config.FieldConfigurationDto.ColumnKey === MemberFieldKey[key as SystemField]),
  );
  const fields = new Map<number, ProfileField>();
  for (const config of [...standard, ...shown.filter(({ IsCustomField }) => IsCustomField)]) {
    const mapping = config.IsCustomField ? ownField(config) : STANDARD[config.ColumnKeyString as SystemField];
    if (!mapping) continue;
    const { Alias, ColumnKey, ChurchServiceMemberFieldId } = config.FieldConfigurationDto;
    const choices = mapping.choices?.(call).filter(({ Key }) => Key > 0) ?? [];
    const model: FormField = {
      Id: 0,
      Alias,
      DisplayOrder: 0,
      FormFieldOptions: choices.map(({ Key: Id, ...option }) => ({ Id, ...option })),
      IsRequired: false,
      ExtraOptions: null,
      MemberField: ColumnKey,
      ControlType: mapping.control,
      EntryTypeId: answerType(mapping.control),
      ChurchServiceMemberFieldId,
    };
    fields.set(ChurchServiceMemberFieldId, { model, config, read: mapping.read, write: mapping.write });
  }
  return fields;
}
