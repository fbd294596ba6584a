import { blankPost, PostStatus } from '@app/articles/post-records';
import { BulkOperationType, ControlType, FormStatus, MemberFieldKey } from '@app/core/enums/enums';
import { formToSave } from '@app/forms/builder/form-to-save';
import { FormFieldDto } from '@app/forms/records/form-records';
import { FormUserEntryDto } from '@app/forms/records/user-entry';
import { writeCondition } from '@app/shared/custom-fields/field-condition';
import { offeredOptions } from '@app/shared/custom-fields/offered-options';
import { users } from '../account/records';
import { sentMessages } from '../framework/outbox';
import { groups, people } from '../people/records';
import { attachments } from '../shared/attachments';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { answerText } from './answers';
import { sketchedFields } from './new-fields';
import { FileAnswer, Form, forms, submissions, submissionsOf } from './records';
import { addForm } from './save-form';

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
const answer = (firstName: string, more = {}, query = '') =>
  visitor.post(`Core/Form/SaveUserEntry${query}`, {
    FormId: card().Id,
    FormUserFieldText: [
      { FormFieldId: 2, Value: JSON.stringify({ firstName, lastName: 'Newcomer' }) },
      { FormFieldId: 3, Value: 'new@mail.example' },
    ],
    ...more,
  });
const coverOfArticle = async () => {
  const cover = (await admin.upload('Core/Post/UploadPostImage', 'cover.png', 'picture')).ResultData;
  const article = { ...blankPost(), Title: 'News', Body: 'News', Status: PostStatus.Published };
  expect((await admin.post('Core/Post/Create', { ...article, ImageLibraryFile: cover })).Type).toBe('success');
  return cover as { AttachmentId: number; Path: string };
};
const list = async (filter = {}) =>
  (await admin.post('Core/Form/ListFormUserEntries', { FormId: card().Id, ...filter })).ResultData;

test('two visitors cannot both take the last place', async () => {
  service.store.save(forms, { ...card(), MaxResponses: submissionsOf(service.store, card().Id).length + 1 });
  const results = await Promise.all([answer('Ann'), answer('Bob')]);
  expect(results.map(({ ResultData }) => ResultData).sort()).toEqual([3, 4]);
});

test('a form that takes one answer of each member asks them again at the next event', async () => {
  service.store.save(forms, { ...card(), LimitFormToOnlyMembers: true, LimitMemberResponses: 1 });
  const { Id } = service.store.find(people, ({ Email }) => Email === 'member@demo.church')!;
  service.store.save(submissions, { ...submissionsOf(service.store, card().Id)[0], SenderId: Id });
  const member = await TestClient.signedIn(service, 'member');
  const status = async (query = '') =>
    (await member.get(`Core/Form/GetFormData?scrambledId=${card().ScrambledId}${query}`)).ResultData.FormStatus;
  expect(await status()).toBe(FormStatus.UserExceedMaxSubmission);
  expect(await status(`&memberId=${Id}`)).toBe(FormStatus.Enabled);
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

test('an information block and the confirmation mail take the photos of a phone', async () => {
  const { Model } = (await admin.get(`Core/Form/EditFormData?id=${card().Id}`)).ResultData;
  const photos = (count: number) => `<img src="data:image/jpeg;base64,${'A'.repeat(count * 700_000)}">`;
  const information = { Id: 0, Guid: 'new', Alias: photos(4), ControlType: ControlType.description, DisplayOrder: 99 };
  const form = { ...Model, Id: 0, Name: 'Camp', ConfirmationEmail: photos(3), FormFields: [...Model.FormFields, information] };
  await admin.post('Core/Form/SaveForm', form);
  expect([named('Camp').Fields.at(-1)!.Alias, named('Camp').ConfirmationEmail]).toEqual([photos(4), photos(3)]);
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

test('an answer keeps an option that was taken off the form, also one that was on its way; typed in again it is the same', async () => {
  const amara = submissionsOf(service.store, card().Id)[0];
  const save = async (change: (values: string[]) => string[]) => {
    const { Model } = (await admin.get(`Core/Form/EditFormData?id=${card().Id}`)).ResultData;
    const source = (Model.FormFields as FormFieldDto[]).find(({ Id }) => Id === 4)!;
    const old = offeredOptions(source.FormFieldOptions!);
    source.FormFieldOptions = change(old.map(({ Value }) => Value)).map((Value, DisplayOrder) => {
      const Id = old.find((option) => option.Value === Value)?.Id ?? 0;
      return { Id, Value, Guid: String(Id || Value), DisplayOrder };
    });
    await admin.post('Core/Form/SaveForm', Model);
  };
  const chosen = (submission = amara) => service.store.get(submissions, submission.Id)!.Answers[4];
  await save((values) => values.filter((value) => value !== 'A friend'));

  const { FormUserEntry, FormFields } = (await admin.get(`Core/Form/GetFormResponse?id=${amara.Id}`)).ResultData;
  const field = FormFields.find(({ Id }: FormFieldDto) => Id === 4);
  expect(answerText(field, chosen())).toBe('A friend');
  await admin.post('Core/Form/UpdateUserEntry', FormUserEntry);
  await answer('Ann', { FormUserFieldList: [{ FormFieldId: 4, Value: chosen() }] });
  expect([chosen(), chosen(submissionsOf(service.store, card().Id).at(-1))]).toEqual([amara.Answers[4], amara.Answers[4]]);

  await save((values) => [...values, 'A friend']);
  expect(offeredOptions(card().Fields[3].FormFieldOptions).map(({ Id }) => Id)).toEqual([2, 3, 1]);
});

describe('what was answered stays', () => {
  const camp = () => named('Camp Registration');
  const options = (answers: Record<number, number>) =>
    Object.entries(answers).map(([id, option]) => ({ FormFieldId: Number(id), Value: [option] }));
  const allergic = async () => {
    const FormUserFieldText = [
      { FormFieldId: 2, Value: JSON.stringify({ firstName: 'Ann', lastName: 'Newcomer' }) },
      { FormFieldId: 7, Value: 'Peanuts' },
    ];
    await answer('', { FormId: camp().Id, FormUserFieldText, FormUserFieldList: options({ 5: 1, 6: 1 }) });
    return submissionsOf(service.store, camp().Id).at(-1)!.Id;
  };
  const correct = async (Id: number, change: (entry: FormUserEntryDto) => void) => {
    const { FormUserEntry } = (await admin.get(`Core/Form/GetFormResponse?id=${Id}`)).ResultData;
    change(FormUserEntry);
    expect((await admin.post('Core/Form/UpdateUserEntry', FormUserEntry)).Type).toBe('success');
    return service.store.get(submissions, Id)!.Answers;
  };

  test('where the option is taken out on which the question depends', async () => {
    const Id = await allergic();
    const { Model } = (await admin.get(`Core/Form/EditFormData?id=${camp().Id}`)).ResultData;
    const source = (Model.FormFields as FormFieldDto[]).find((field) => field.Id === 6)!;
    source.FormFieldOptions = source.FormFieldOptions!.filter((option) => option.Id !== 1);
    await admin.post('Core/Form/SaveForm', Model);
    const dependent = camp().Fields.find((field) => field.Id === 7)!;
    expect(JSON.parse(dependent.ExtraOptions!).conditions).toEqual([{ field: 6, option: 1 }]);
    expect(await correct(Id, () => {})).toMatchObject({ 6: [1], 7: 'Peanuts' });
  });

  test('where a newer condition hides the question, but not where the correction itself does', async () => {
    const Id = await allergic();
    const showIf = (option: number) => {
      const ExtraOptions = writeCondition({ conditions: [{ field: 6, option }] });
      const Fields = camp().Fields.map((field) => (field.Id === 7 ? { ...field, ExtraOptions } : field));
      service.store.save(forms, { ...camp(), Fields });
    };
    showIf(2);
    expect(await correct(Id, () => {})).toMatchObject({ 6: [1], 7: 'Peanuts' });
    showIf(1);
    const answers = await correct(Id, (entry) => (entry.FormUserFieldList = options({ 5: 1, 6: 2 })));
    expect([answers[6], answers[7]]).toEqual([[2], undefined]);
  });

  test('and a picture whose address was typed into an answer', async () => {
    const picture = await coverOfArticle();
    const Id = await allergic();
    await correct(Id, (entry) =>
      entry.FormUserFieldText.forEach((item) => item.FormFieldId === 7 && (item.Value = picture.Path)),
    );
    await admin.post(`Core/Form/DeleteResponse/${Id}`, null);
    expect(service.store.file(picture.Path)).toBeDefined();
  });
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

test('a wedding day that a form asked for is among the anniversaries, and stays when the office saves the person', async () => {
  const asked = sketchedFields([
    { label: 'Name', control: ControlType.Name, profile: MemberFieldKey.Name },
    { label: 'Wedding', control: ControlType.DateField, profile: MemberFieldKey.MarriageDate },
  ]);
  const { Id: FormId } = addForm(service.store, card().ChurchServiceId, asked);
  const FormUserFieldText = [{ FormFieldId: 1, Value: JSON.stringify({ firstName: 'Ann', lastName: 'Newcomer' }) }];
  await answer('', { FormId, FormUserFieldText, FormUserFieldDates: [{ FormFieldId: 2, Value: '2010-06-12' }] });
  const adding = { OperationType: BulkOperationType.AddBulk, ExtraInfo: JSON.stringify({ groupsIds: '' }) };
  await admin.post('Core/Form/BulkOperationsFromUserEntries', { FormId, SelectAll: true, ...adding });
  const married = async () => (await admin.post('Core/Report/ListMemberMarriage', { Month: 6, PageSize: 1000 })).ResultData.Data;
  const { Id } = (await married()).find(({ FullName }: { FullName: string }) => FullName === 'Ann Newcomer');
  // The person form sends no day while the marital status isn't known.
  const { Model } = (await admin.get(`Core/Member/Edit?id=${Id}`)).ResultData;
  await admin.post('Core/Member/Update', { ...Model, MarriageDate: null });
  expect(await married()).toContainEqual(expect.objectContaining({ Id, MarriageDate: '2010-06-12' }));
});

test('a namesake is offered only once the church has approved them', async () => {
  await answer('Ann');
  const { Name, ...anybody } = service.store.all(people)[0];
  const ann = { ...anybody, Name: { ...Name, FirstName: 'Ann', SecondName: 'Newcomer' }, Email: 'new@mail.example' };
  const offered = async (IsPendingApproval: boolean) => {
    service.store.save(people, { ...ann, IsPendingApproval });
    return (await list()).Data[0].MemberId;
  };
  expect([await offered(true), await offered(false)]).toEqual([0, ann.Id]);
});

test('a newcomer is not taken for a relative whose name has another accent', async () => {
  await answer('Hưng');
  const { Name, ...anybody } = service.store.all(people)[0];
  const Names = { Name: { ...Name, FirstName: 'Hùng', SecondName: 'Newcomer' } };
  service.store.add(people, { ...anybody, ...Names, Email: 'new@mail.example' });
  expect((await list()).Data[0].MemberId).toBeFalsy();
});

test('of two relatives whom only an accent tells apart, the one is offered who is written alike', async () => {
  await answer('Dũng');
  const { Name, ...anybody } = service.store.all(people)[0];
  const [, Id] = ['Dung', 'Dũng'].map((FirstName) => {
    const Names = { Name: { ...Name, FirstName, SecondName: 'Newcomer' } };
    return service.store.add(people, { ...anybody, ...Names, Email: 'new@mail.example' }).Id;
  });
  expect((await list()).Data[0].MemberId).toBe(Id);
});

test("a leader sees no stranger's submission", async () => {
  const leader = await TestClient.signedIn(service, 'leader');
  const [{ Id }] = submissionsOf(service.store, card().Id);
  expect((await leader.post('Core/Form/ListFormUserEntries', { FormId: card().Id })).ResultData.Total).toBe(0);
  expect(await (await leader.fetch(`Core/Form/GetFormResponse?id=${Id}`)).text()).not.toContain('Okafor');
});

test.each<[string, Partial<Form>]>([
  ['closed', { IsShared: false }],
  ['past its date', { ExpireDate: '2000-01-01' }],
  ['for members only', { LimitFormToOnlyMembers: true }],
])('a form that is %s shows a visitor no questions and takes no answer', async (_, settings) => {
  service.store.save(forms, { ...card(), ...settings });
  expect((await visitor.get(`Core/Form/GetFormData?scrambledId=${card().ScrambledId}`)).ResultData.Model.FormFields).toEqual([]);
  expect((await answer('Ann')).ResultData).toBe(3);
  expect((await list()).Total).toBe(8);
});

test('a required field counts only while it shows, and what a hidden field held is dropped', async () => {
  const { Id: FormId } = named('Camp Registration');
  const choosing = (allergies: number) => [5, 6].map((FormFieldId) => ({ FormFieldId, Value: [allergies] }));
  const incomplete = { FormId, FormUserFieldList: choosing(1) };
  const link = `?scrambledFormId=${named('Camp Registration').ScrambledId}`;
  expect((await answer('Ann', incomplete, link)).Message).toBe('Please answer "Which allergies?".');
  // Numbers can be counted up.
  expect((await answer('Ann', incomplete)).Message).toBe('Please fill in all required fields.');
  const FormUserFieldText = [
    { FormFieldId: 2, Value: JSON.stringify({ firstName: 'Ann', lastName: 'Newcomer' }) },
    { FormFieldId: 7, Value: 'Nuts' },
  ];
  await answer('Ann', { FormId, FormUserFieldList: choosing(2), FormUserFieldText });
  expect(Object.keys(submissionsOf(service.store, FormId).at(-1)!.Answers)).toEqual(['2', '5', '6']);
});

test('the confirmation names the sender as text, whatever they typed', async () => {
  const ConfirmationEmail = '<p>[FIRST_NAME] [EMAIL] [FORM_NAME]</p>';
  service.store.save(forms, { ...card(), AllowSendConfirmationEmail: true, ConfirmationEmail });
  await answer('<b>Ann');
  const [mail] = sentMessages(service.store, { to: 'new@mail.example' });
  expect(mail.Html).toContain('&lt;b&gt;Ann new@mail.example Visitor Card');
});

test('what is handed in from a record goes as a copy, and stays there when the answer is deleted', async () => {
  const cover = await coverOfArticle();
  const form = addForm(
    service.store,
    card().ChurchServiceId,
    sketchedFields([{ label: 'File', control: ControlType.FileUploader }]),
  );
  await admin.post('Core/Form/SaveUserEntry', { FormId: form.Id, FormUserFieldAttachments: [{ FormFieldId: 1, Value: cover }] });
  const [{ Id, Answers }] = submissionsOf(service.store, form.Id);
  const { AttachmentId } = Answers[1] as FileAnswer;
  const copy = service.store.get(attachments, AttachmentId)!;
  await admin.post(`Core/Form/DeleteResponse/${Id}`, null);
  expect([cover, copy].map(({ Path }) => !!service.store.file(Path))).toEqual([true, false]);
});

describe("a visitor's file", () => {
  const withFile = (churchId: number) =>
    addForm(service.store, churchId, sketchedFields([{ label: 'File', control: ControlType.FileUploader }]));
  const upload = async ({ ScrambledId: scrambledFormId }: Form) =>
    (await visitor.upload('Core/Form/UploadFieldFile', 'card.pdf', 'secret', { scrambledFormId })).ResultData;
  const handIn = async ({ Id: FormId }: Form, AttachmentId: unknown) =>
    (await answer('', { FormId, FormUserFieldAttachments: [{ FormFieldId: 1, Value: { AttachmentId } }] })).Type;

  test('is read only by those who read the answers, and handed in once', async () => {
    const form = withFile(card().ChurchServiceId);
    const ticket = await upload(form);
    const [guessed] = service.store.all(attachments).slice(-1);
    const ends = [await handIn(form, guessed.Id), await handIn(form, ticket), await handIn(form, ticket)];
    expect(ends).toEqual(['error', 'success', 'error']);
    const [{ AttachmentId }] = submissionsOf(service.store, form.Id).map(({ Answers }) => Answers[1] as FileAnswer);
    const callers = [admin, visitor, await TestClient.signedIn(service, 'member'), await TestClient.signedIn(service, 'leader')];
    const read = await Promise.all(callers.map(async (one) => (await one.fetch('Core/Form/GetFile', { AttachmentId })).text()));
    expect(read.map((text) => text === 'secret')).toEqual([true, false, false, false]);
  });

  test("reaches another church's form, which can't take the first church's files", async () => {
    const names = { MeetingName: 'Elsewhere', FirstName: 'Stran', SecondName: 'Ger' };
    await visitor.post('Account/Register', { ...names, LoginUserEmail: 's@else.org', LoginUserPassword: 'long enough' });
    const theirs = withFile(service.store.all(users).at(-1)!.ChurchServiceId);
    expect(await handIn(theirs, await upload(card()))).toBe('error');
    expect(await handIn(theirs, await upload(theirs))).toBe('success');
  });
});
