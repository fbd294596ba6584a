import { Constants } from '@app/core/constants/constants';
import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { languages } from '@app/core/translate/languages';
import { Call } from '../framework/call';
import { fieldName } from './field-names';

const nameIn = (language: string, ColumnKeyString: string) =>
  fieldName({ language } as Call, { IsCustomField: false, ColumnKeyString } as MemberFieldConfiguration);

test('a heading calls a field as the form does, in the language of whoever reads it', () => {
  expect(['en', 'de', 'ar-EG', ''].map((language) => nameIn(language, 'WorkPlace'))).toEqual([
    'Employer',
    'Arbeitgeber',
    'جهة العمل',
    'Employer',
  ]);
  const fields = Object.keys(Constants.MemberFields);
  expect(languages.flatMap(({ shortCode }) => fields.filter((field) => !nameIn(shortCode, field).trim()))).toEqual([]);
  expect(fields.filter((field) => !/\p{Script=Arabic}/u.test(nameIn('ar', field)))).toEqual([]);
});
