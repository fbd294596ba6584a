import type { KeyValue } from '@app/core/data/key-value';
import type {
  FormBuilderEditVm,
  FormBuilderInitVm,
  FormListItem,
  FormsListFilter,
  SavedForm,
} from '@app/forms/records/form-records';
import { accessTo } from '../account/access';
import { users } from '../account/records';
import { churchEvents } from '../events/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { page } from '../framework/lists';
import { Controller, get, post, postWithPictures } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { memberFilter } from '../people/filter-fields';
import { fullName } from '../people/names';
import { people } from '../people/records';
import { cleanText } from '../people/search';
import { attachments, dropFiles, sentAttachment } from '../shared/attachments';
import { hasRoom } from './availability';
import { confirmationText, ownConfirmation } from './confirmation-text';
import { profileFields } from './profile-fields';
import {
  filesOf,
  Form,
  forms,
  heldSubmissionIds,
  removeSubmissions,
  storedSubmissions,
  submissions,
  submissionsOf,
} from './records';
import { managesForms, mayReadAnswers, seesForms, seesSubmission } from './rights';
import { addForm, SentForm, sentForm, storedFields } from './save-form';

const COLOR = /^#[0-9a-f]{6}$/i;

const texts = {
  saved: { en: 'The form was saved.', ar: 'تم حفظ الاستمارة.' },
  deleted: { en: 'The form was deleted.', ar: 'تم حذف الاستمارة.' },
  incomplete: { en: 'A form needs a name and at least one field.', ar: 'تحتاج الاستمارة إلى اسم وحقل واحد على الأقل.' },
  noRoom: {
    en: 'This form is full or past its date. Change its settings first.',
    ar: 'اكتمل عدد الردود أو انتهى موعد الاستمارة. غيّر إعداداتها أولًا.',
  },
  held: {
    en: 'Bookings or check-ins rely on submissions of this form, so it can only be disabled.',
    ar: 'توجد حجوزات أو تسجيلات حضور تعتمد على ردود هذه الاستمارة، لذلك يمكن تعطيلها فقط.',
  },
} satisfies Record<string, Text>;

const listRequest = is.record({ ...is.listFields, IsShared: is.orNull(is.flag) } satisfies is.FieldsOf<FormsListFilter>);

/** The forms themselves: listing, building, switching and deleting. */
export const builderMethods: Controller = {
  ListForms: post(seesForms, (call) => {
    const { SearchText, IsShared, Page, PageSize } = call.read(listRequest);
    const wanted = cleanText(SearchText).toLowerCase();
    const found = call
      .records(forms)
      .filter((form) => (IsShared === null || form.IsShared === IsShared) && cleanText(form.Name).toLowerCase().includes(wanted));
    const answer = page(found.toReversed(), { Page, PageSize });
    return { ...answer, Data: answer.Data.map((form) => listItem(call, form)) };
  }),

  InitForm: get(managesForms, (call): FormBuilderInitVm => ({
    ...builderChoices(call),
    DefaultConfirmationEmail: confirmationText(call),
  })),

  EditFormData: get(managesForms, (call): FormBuilderEditVm => {
    const { Fields, BannerId, BannerAltText: AltText, ...form } = call.record(forms);
    const banner = call.store.get(attachments, BannerId);
    const HeaderPhotoAttachment = banner ? { AttachmentId: banner.Id, Path: banner.Path, AltText } : { AltText };
    return {
      ...builderChoices(call),
      Model: {
        ...form,
        ConfirmationEmail: confirmationText(call, form.ConfirmationEmail),
        HeaderPhotoAttachment,
        FormFields: Fields,
        DependencyFields: [],
      },
      SubmissionsCount: submissionsOf(call.store, form.Id).length,
    };
  }),

  SaveForm: postWithPictures(managesForms, (call) => {
    const sent = call.read(sentForm);
    if (!sent.Name.trim() || sent.FormFields.length === 0) throw new Refusal(texts.incomplete);
    const stored = sent.Id ? call.record(forms, sent.Id) : undefined;
    const parts = { ...settingsOf(call, sent), ...storedFields(call, sent, stored) };
    const form = stored
      ? { ...stored, ...parts }
      : addForm(call.store, call.churchService.Id, { ...parts, Language: call.language });
    if (stored) {
      call.store.save(forms, form);
      eraseAnswersToRemovedFields(call, stored, form);
    }
    return new Success({ Key: form.Id, Value: form.ScrambledId } satisfies SavedForm, { message: texts.saved });
  }),

  ToggleIsFormShared: post(managesForms, (call) => {
    const form = call.record(forms);
    if (!form.IsShared && !hasRoom(call, form)) throw new Refusal(texts.noRoom);
    call.store.save(forms, { ...form, IsShared: !form.IsShared });
    return null;
  }),

  DeleteForm: post(managesForms, (call) => {
    const { Id } = call.record(forms);
    const held = heldSubmissionIds(call.store);
    const answers = storedSubmissions(call.store, Id);
    if (answers.some((one) => held.has(one.Id))) throw new Refusal(texts.held);
    removeSubmissions(call.store, answers);
    call.store.remove(forms, Id);
    for (const event of call.records(churchEvents).filter((one) => one.FormId === Id || one.CheckInFormId === Id)) {
      const kept = (formId: number) => (formId === Id ? 0 : formId);
      call.store.save(churchEvents, { ...event, FormId: kept(event.FormId), CheckInFormId: kept(event.CheckInFormId) });
    }
    return new Success(null, { message: texts.deleted });
  }),
};

function listItem(call: Call, form: Readonly<Form>): FormListItem {
  const seen = submissionsOf(call.store, form.Id).filter(seesSubmission(call));
  return {
    Id: form.Id,
    Name: form.Name,
    SubmissionsCount: seen.length,
    IsShared: form.IsShared,
    IsFormAllowedToBeEnabled: hasRoom(call, form),
    CreateDate: form.CreateDate,
    LastSubmissionDate: seen.reduce((last, { CreateDate }) => (CreateDate > last ? CreateDate : last), '') || null,
    FromIdEncrypted: form.ScrambledId,
  };
}

function builderChoices(call: Call) {
  const ProfileFields = [...profileFields(call).values()]
    .filter(({ config }) => config.CanRead)
    .map(({ model, config }) => ({ Model: model, IsCustomField: config.IsCustomField }));
  return { ProfileFields, UsersForNotifications: readersOfAnswers(call) };
}

function readersOfAnswers({ store, churchService }: Call): KeyValue<number, string>[] {
  return store.all(users).flatMap((user) => {
    const person = mayReadAnswers(accessTo(store, user, churchService, false)) && store.get(people, user.MemberId);
    return person ? { Key: user.Id, Value: fullName(person.Name, churchService) } : [];
  });
}

function settingsOf(call: Call, sent: SentForm) {
  const { Id: _id, FormFields: _fields, DependencyFields: _conditions, HeaderPhotoAttachment: banner, ...settings } = sent;
  const criteria = sent.RestrictFormToMemberCriteria ? sent.AdvancedSearchFilter : null;
  // Criteria that can't be read would otherwise fail only when a member opens the form.
  if (criteria) is.checked(memberFilter, criteria);
  const readers = new Set(readersOfAnswers(call).map(({ Key }) => Key));
  // A copy keeps the banner that a colleague uploaded.
  const isInUse = call.records(forms).some(({ BannerId }) => BannerId === banner.AttachmentId);
  return {
    ...settings,
    Name: sent.Name.trim(),
    ConfirmationEmail: ownConfirmation(sent.ConfirmationEmail),
    Color: COLOR.test(sent.Color) ? sent.Color : '',
    MaxResponses: sent.MaxResponses || null,
    LimitMemberResponses: sent.LimitMemberResponses || null,
    AdvancedSearchFilter: (criteria || null) as object | null,
    FormNotificationRecipients: [...new Set(sent.FormNotificationRecipients)].filter((id) => readers.has(id)),
    BannerId: isInUse ? banner.AttachmentId : newBannerId(call, banner.AttachmentId),
    BannerAltText: banner.AltText,
  };
}

/** A banner is public, so only the caller's own upload can become one, never a file that a visitor handed in. */
function newBannerId(call: Call, id: number): number | null {
  const upload = sentAttachment(call, id);
  return upload?.UserId === call.user.Id ? upload.Id : null;
}

function eraseAnswersToRemovedFields({ store }: Call, before: Readonly<Form>, after: Readonly<Form>): void {
  const removed = before.Fields.map(({ Id }) => Id).filter((id) => !after.Fields.some(({ Id }) => Id === id));
  for (const submission of storedSubmissions(store, after.Id)) {
    if (!removed.some((id) => id in submission.Answers)) continue;
    const kept = Object.entries(submission.Answers).filter(([id]) => !removed.includes(Number(id)));
    store.save(submissions, { ...submission, Answers: Object.fromEntries(kept) });
    dropFiles(store, filesOf(submission));
  }
}
