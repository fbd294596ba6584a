import { BulkOperationType } from '@app/core/enums/enums';
import { formToSave } from '@app/forms/builder/form-to-save';
import { FormFieldDto } from '@app/forms/records/form-records';
import { groups, people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { forms, submissionsOf } from './records';

let service: RunningService;
let admin: TestClient;
let visitor: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  visitor = TestClient.visitor(service);
});
afterEach(() => service.stop());

const named = (name: string) => service.store.find(forms, ({ Name }) => Name === name)!;
const card = () => named('Visitor Card');
const answer = (firstName: string, more = {}) =>
  visitor.post('Core/Form/SaveUserEntry', {
    FormId: card().Id,
    FormUserFieldText: [
      { FormFieldId: 2, Value: JSON.stringify({ firstName, lastName: 'Newcomer' }) },
      { FormFieldId: 3, Value: 'new@mail.example' },
    ],
    ...more,
  });
const list = async (filter = {}) =>
  (await admin.post('Core/Form/ListFormUserEntries', { FormId: card().Id, ...filter })).ResultData;

test('two visitors cannot both take the last place', async () => {
  service.store.save(forms, { ...card(), MaxResponses: submissionsOf(service.store, card().Id).length + 1 });
  const results = await Promise.all([answer('Ann'), answer('Bob')]);
  expect(results.map(({ ResultData }) => ResultData).sort()).toEqual([3, 4]);
});

test('the search finds an answer of 0, and empty conditions ask for nothing', async () => {
  await answer('Zero', { FormUserFieldNumbers: [{ FormFieldId: 6, Value: 0 }] });
  await answer('Silent');
  const found = await list({ NumberFields: [{ Id: 6, Start: 0, End: 0 }], TextFields: [{ Id: 2, Value: 'newcomer' }] });
  expect(found.Data).toMatchObject([{ Responder: 'Zero Newcomer' }]);
  const empty = {
    TextFields: [
      { Id: 2, Value: '' },
      { Id: 3, Value: { Flat: null } },
    ],
    ListFields: [{ Id: 4, Value: [] }],
  };
  expect((await list(empty)).Total).toBe(10);
});

test("a copy's conditions point at its own fields", async () => {
  const { Model } = (await admin.get(`Core/Form/EditFormData?id=${card().Id}`)).ResultData;
  const fields = (Model.FormFields as FormFieldDto[]).slice(1).map((field) => ({
    ...field,
    Guid: String(field.Id),
    FormFieldOptions: field.FormFieldOptions!.map((option) => ({ ...option, Guid: String(option.Id) })),
  }));
  await admin.post('Core/Form/SaveForm', formToSave({ ...Model, Id: 0, Name: 'Copy' }, fields, true));
  const [, , source, dependent] = named('Copy').Fields;
  expect(JSON.parse(dependent.ExtraOptions!).conditions).toEqual([{ field: source.Id, option: source.FormFieldOptions[0].Id }]);
});

test('somebody who answered twice becomes one person, in the chosen group', async () => {
  await answer('Ann');
  await answer('Ann');
  const choir = service.store.find(groups, ({ Name }) => Name === 'Choir')!;
  await admin.post('Core/Form/BulkOperationsFromUserEntries', {
    FormId: card().Id,
    Page: -1,
    PageSize: -1,
    SelectAll: true,
    TextFields: [{ Id: 2, Value: 'Newcomer' }],
    OperationType: BulkOperationType.AddBulk,
    ExtraInfo: JSON.stringify({ groupsIds: String(choir.Id) }),
  });
  const added = service.store.all(people).filter(({ Name }) => Name.SecondName === 'Newcomer');
  expect(added).toMatchObject([{ Email: 'new@mail.example', GroupIds: [choir.Id] }]);
  expect((await list({ SubmissionsFilter: 2 })).Total).toBe(2);
});

test("a leader sees no stranger's submission", async () => {
  const leader = await TestClient.signedIn(service, 'leader');
  const [{ Id }] = submissionsOf(service.store, card().Id);
  expect((await leader.post('Core/Form/ListFormUserEntries', { FormId: card().Id })).ResultData.Total).toBe(0);
  expect(await (await leader.fetch(`Core/Form/GetFormResponse?id=${Id}`)).text()).not.toContain('Okafor');
});
