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

  it('holds once what a save without an answer has stored already, with its options and conditions', () => {
    const options = (...list: [number, string][]) => ({
      FormFieldOptions: list.map(([Id, Value]) => ({ Id, Value, Guid: Id ? String(Id) : `new ${Value}` })),
    });
    const condition = (field: unknown, option: unknown) => ({
      ExtraOptions: JSON.stringify({ conditions: [{ field, option }] }),
    });
    const here = [
      question(0, 'Diet', options([0, 'Vegan'])),
      question(0, 'Which?', { FormFieldOptions: undefined, ...condition('Diet', 'new Vegan') }),
    ];
    const now = [question(3, 'Diet', options([4, 'Vegan'])), question(5, 'Which?', condition(3, 4))];
    const merged = withOwnFields(form('Camp', name), form('Camp', name, ...here), form('Camp', name, ...now));
    expect(merged.FormFields.map(({ Id }) => Id)).toEqual([1, 3, 5]);
    expect(merged.FormFields[1].FormFieldOptions).toMatchObject([{ Id: 4, Value: 'Vegan' }]);
    expect(formToSave(merged, merged.FormFields, false).DependencyFields).toEqual([
      { FieldId: '5', DependOnFieldId: '3', DependOnOptionId: 'new Vegan' },
    ]);
  });

  it('leaves a renamed option its id when a new one has its former name', () => {
    const day = (...FormFieldOptions: object[]) => form('Camp', question(3, 'Day', { FormFieldOptions }));
    const opened = day({ Id: 4, Value: 'Saturday' });
    const here = day({ Id: 0, Value: 'Saturday' }, { Id: 4, Value: 'Saturday morning' });
    expect(withOwnFields(opened, here, opened).FormFields[0].FormFieldOptions?.map(({ Id }) => Id)).toEqual([0, 4]);
  });
});
