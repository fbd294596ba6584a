import { environment } from '@app/core/settings/environment';
import type { FormDto, FormFieldDto } from '../records/form-records';
import { copyOf, formToSave, withOwnFields } from './form-to-save';

it("shows a copy's banner where it is, and saves it without the service's address", () => {
  const Path = `${environment.serverUrl}files/banner.png`;
  const copy = copyOf({ Id: 7, Name: 'Camp', HeaderPhotoAttachment: { AttachmentId: 3, Path } } as FormDto);
  expect(copy.HeaderPhotoAttachment).toMatchObject({ Path });
  expect(formToSave(copy, [], true).HeaderPhotoAttachment).toEqual({ AttachmentId: 3, Path: 'files/banner.png' });
});

describe('a form that was open on two devices', () => {
  const question = (Id: number, Alias: string, more = {}) =>
    ({ Id, Guid: Alias, Alias, FormFieldOptions: [], ...more }) as unknown as FormFieldDto;
  const form = (Name: string, ...FormFields: FormFieldDto[]) => ({ Id: 7, Name, FormFields }) as FormDto;
  const [name, age] = [question(1, 'Name'), question(2, 'Age')];
  const saved = (here: FormDto, stored: FormDto) => {
    const { Name, FormFields } = withOwnFields(form('Camp', name, age), here, stored);
    return [Name, ...FormFields.map(({ Id, Alias, DisplayOrder }) => `${DisplayOrder} ${Alias} ${Id}`)];
  };

  it.each([
    ['a corrected name', form('Summer camp', name, age), ['Summer camp', '0 Name 1', '1 Allergies 3', '2 Age 2']],
    [
      'new questions',
      form('Camp', name, age, question(0, 'Photo')),
      ['Camp', '0 Name 1', '1 Allergies 3', '2 Age 2', '3 Photo 0'],
    ],
    ['a removed question', form('Camp', name), ['Camp', '0 Name 1', '1 Allergies 3']],
  ])('keeps what the other one added through %s', (_, here, expected) => {
    expect(saved(here, form('Camp', name, question(3, 'Allergies'), age))).toEqual(expected);
  });

  it('holds a field of the profile once, though both have added it', () => {
    const email = (Id: number) => question(Id, 'Email', { ChurchServiceMemberFieldId: 12 });
    expect(saved(form('Camp', name, age, email(0)), form('Camp', name, age, email(3)))).toEqual([
      'Camp',
      '0 Name 1',
      '1 Age 2',
      '2 Email 3',
    ]);
  });

  it('holds a new question and a new choice once, though they were stored already and no answer came', () => {
    const choices = (...ids: number[]) =>
      ids.map((Id, index) => ({ Id, Value: `${index}`, Guid: Id ? `${Id}` : `new ${index}` }));
    const color = (...ids: number[]) => question(1, 'Color', { FormFieldOptions: choices(...ids) });
    const condition = JSON.stringify({ conditions: [{ field: 'Allergies?', option: 'new 0' }] });
    const sent = (which: FormFieldDto) => [
      { ...question(which.Id, 'Allergies?', { FormFieldOptions: which.FormFieldOptions }), DisplayOrder: 1 },
      { ...age, ExtraOptions: condition, DisplayOrder: 2 },
    ];
    const here = form('Camp', color(4, 0), ...sent(question(0, '', { FormFieldOptions: choices(0) })));
    const stored = form('Camp', color(4, 5), ...sent(question(6, '', { FormFieldOptions: choices(7) })));
    const merged = withOwnFields(form('Camp', color(4), age), here, stored);
    expect(merged.FormFields.map(({ Id, FormFieldOptions }) => [Id, FormFieldOptions?.map((one) => one.Id)])).toEqual([
      [1, [4, 5]],
      [6, [7]],
      [2, []],
    ]);
    expect(formToSave(merged, merged.FormFields, false).DependencyFields).toMatchObject([{ FieldId: '2', DependOnFieldId: '6' }]);
  });
});
