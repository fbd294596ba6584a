/*
 * Checks the reading and saving of field settings through a signed-in client, against a service
 * that is started anew for each test. The tests load the sections, send them back, mostly changed,
 * and compare the answer or the service's store with what should have been kept, moved or erased.
 * They count on the data a test service starts with, such as the Youth Ministry and the field
 * T-Shirt Size.
 */
import { ControlType, MemberFieldKey } from '@app/core/enums/enums';
import { FieldConfigurationDto, MemberFieldSectionDto } from '@app/core/state/member-fields';
import { offeredOptions } from '@app/shared/custom-fields/offered-options';
import { churchServices } from '../admin/records';
import { FormField, forms } from '../forms/records';
import { addForm } from '../forms/save-form';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { customFields } from './member-fields';
import { valueOf } from './own-fields';
import { people } from './records';

const GET = 'Core/ManageMemberFields/GetServiceMemberFieldsConfigurations';
const UPDATE = 'Core/ManageMemberFields/UpdateMemberFieldsConfigurations';

let service: RunningService;
let admin: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

/** The sections as the page sends them back. */
async function sections(prefix = '') {
  // A prefix such as '7/' asks for the church service with that id.
  const { ResultData } = await admin.get(prefix + GET);
  // Loaded fields are wrapped with their rights, while a save takes the inner
  // FieldConfigurationDto alone. Existing conditions travel back in ExtraOptions, so
  // DependencyFields can stay empty.
  return (ResultData.MemberFieldSections as MemberFieldSectionDto[]).map((section) => ({
    ...section,
    DependencyFields: [] as object[],
    MemberFieldsConfigurations: section.MemberFieldsConfigurations.map((field) => field.FieldConfigurationDto as object),
  }));
}

/**
 * In spite of the `!`, this gives undefined for a field that is gone, which a test below relies
 * on.
 */
const fieldNamed = (alias: string) => service.store.find(customFields, (field) => field.Alias === alias)!;

test('a new field can depend on an option of another new field', async () => {
  const common = { ChurchServiceMemberFieldId: 0, IsShown: true, ExtraOptions: null };
  const pet = { Alias: 'Pet', ControlType: ControlType.Select, ColumnKey: MemberFieldKey.Select, Order: 0, Guid: 'guid-pet' };
  const options = ['Cat', 'Dog'].map((Value, DisplayOrder) => ({ Key: 0, Guid: `guid-${Value}`, Value, DisplayOrder }));
  const name = {
    Alias: 'Name of the Dog',
    ControlType: ControlType.TextField,
    ColumnKey: MemberFieldKey.TextField,
    Order: 1,
    Guid: 'guid-name',
  };
  const section = {
    Id: 0,
    Title: 'Pets',
    Order: 1,
    Column: 2,
    MemberFieldsConfigurations: [
      { ...common, ...pet, MemberFieldListValues: options },
      { ...common, ...name, MemberFieldListValues: [] },
    ],
    DependencyFields: [{ FieldId: 'guid-name', DependOnFieldId: 'guid-pet', DependOnOptionId: 'guid-Dog' }],
  };
  // The condition names its fields and its option by Guid, as none of them has an id when it is
  // sent.
  const answer = await admin.post(UPDATE, [...(await sections()), section]);
  expect(answer.ResultData.MemberFieldSections.at(-1)).toMatchObject({ Title: 'Pets', Column: 2 });
  const stored = fieldNamed('Pet');
  expect(stored.MemberFieldListValues.map((option) => option.Key)).toEqual([1, 2]);
  expect(JSON.parse(fieldNamed('Name of the Dog').ExtraOptions!)).toEqual({ conditions: [{ field: stored.Id, option: 2 }] });
});

test('saving what was loaded changes nothing', async () => {
  const before = service.store.all(customFields);
  await admin.post(UPDATE, await sections());
  expect(service.store.all(customFields)).toEqual(before);
});

test('a ministry neither switches standard fields nor changes sections of the whole account', async () => {
  const youth = service.store.find(churchServices, (one) => one.Name === 'Youth Ministry')!;
  // Sections of the whole account are listed for the ministry too, so they are among those sent
  // back changed.
  const sent = await sections(`${youth.Id}/`);
  for (const section of sent) {
    section.Title = 'Changed';
    section.MemberFieldsConfigurations = section.MemberFieldsConfigurations.map((field) => ({ ...field, IsShown: false }));
  }
  await admin.post(`${youth.Id}/${UPDATE}`, sent);
  const [standard, ...own] = await sections();
  expect(standard.MemberFieldsConfigurations).toContainEqual(
    expect.objectContaining({ ColumnKey: MemberFieldKey.Email, IsShown: true }),
  );
  expect(own.map((section) => section.Title)).not.toContain('Changed');
});

test('a field that is moved out of a section outlives that section, and one that is moved in goes with it', async () => {
  const [, first, second] = await sections();
  const [leaving, entering] = [first, second].map(
    (section) => section.MemberFieldsConfigurations.shift() as FieldConfigurationDto,
  );
  second.MemberFieldsConfigurations.push(leaving);
  first.MemberFieldsConfigurations.push(entering);
  // The deleted section is sent first: saved in this order, the leaving field would be erased with
  // it and then added again under a new id.
  await admin.post(UPDATE, [{ ...first, IsDeleted: true }, second]);
  expect(fieldNamed(leaving.Alias)).toMatchObject({ Id: leaving.ChurchServiceMemberFieldId, SectionId: second.Id });
  expect(fieldNamed(entering.Alias)).toBeUndefined();
});

test("a deleted field's answers are erased, also when its section takes it along, and other answers stay", async () => {
  const [, first, second] = await sections();
  // Reads the store at each call, so the same list of fields gives fewer after a save has erased
  // answers.
  const answered = (section: typeof first) =>
    (section.MemberFieldsConfigurations as FieldConfigurationDto[]).filter(({ ChurchServiceMemberFieldId: id }) =>
      service.store.all(people).some((person) => valueOf(person, id) !== null),
    );
  const [deleted, moved, ...kept] = answered(first);
  deleted.IsDeleted = true;
  first.MemberFieldsConfigurations = first.MemberFieldsConfigurations.filter((field) => field !== moved);
  second.MemberFieldsConfigurations.push(moved);
  await admin.post(UPDATE, [first, { ...second, IsDeleted: true }]);
  // Both lists still hold the erased fields, `deleted` in first and `moved` in second, so their
  // absence here shows that nobody has a value for them any more.
  expect([answered(first), answered(second)]).toEqual([kept, []]);
});

test('an option that was taken out keeps its key, for its answers and for the day when it comes back; forms follow', async () => {
  // The form starts with an outdated text for key 2, to show that a save brings it up to date.
  const asks = { ChurchServiceMemberFieldId: fieldNamed('T-Shirt Size').Id, FormFieldOptions: [{ Id: 2, Value: 'Middle' }] };
  const form = addForm(service.store, 0, { Fields: [asks as FormField] });
  // The first save leaves S alone; the second offers XXL and M without keys and leaves S out.
  for (const MemberFieldListValues of [[{ Key: 1, Value: 'S' }], ['XXL', 'M'].map((Value) => ({ Key: 0, Value }))]) {
    const [, section] = await sections();
    const size = section.MemberFieldsConfigurations.find((field) => (field as FieldConfigurationDto).Alias === 'T-Shirt Size');
    await admin.post(UPDATE, [{ ...section, MemberFieldsConfigurations: [{ ...size, MemberFieldListValues }] }]);
  }
  const options = fieldNamed('T-Shirt Size').MemberFieldListValues;
  // M is recognised by its text and gets key 2 back. XXL is new and gets 5, one above the highest
  // key so far, not the key of a removed option.
  expect(offeredOptions(options).map(({ Key, Value }) => [Key, Value])).toEqual([
    [5, 'XXL'],
    [2, 'M'],
  ]);
  // The stored list keeps removed options behind the offered ones, and the form gets them all.
  expect(options.map(({ Value }) => Value)).toEqual(['XXL', 'M', 'S', 'L', 'XL']);
  const [{ FormFieldOptions }] = service.store.get(forms, form.Id)!.Fields;
  expect(FormFieldOptions.map(({ Id, ...option }) => ({ Key: Id, ...option }))).toEqual(options);
});
