import { Constants } from '@app/core/constants/constants';
import { FormStatus } from '@app/core/enums/enums';
import type { FormRenderVm } from '@app/forms/records/form-records';
import { FormSubmitResult } from '@app/forms/records/user-entry';
import { isInService } from '../admin/hierarchy';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { anyone, Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { nameInFamily } from '../people/person-choice';
import { Person } from '../people/records';
import { attachments } from '../shared/attachments';
import { answerText, entryOf } from './answers';
import { formStatus, ownPersonHere } from './availability';
import { profileFields } from './profile-fields';
import { Answers, Form, forms } from './records';
import { sentEntry } from './sent-entry';
import { addSubmission } from './submit';

const { Constructs, Permissions } = Constants.Security;

const INCOMPLETE: Text = { en: 'Please fill in all required fields.', ar: 'من فضلك املأ كل الحقول المطلوبة.' };

/** What anybody with a form's link may do. */
export const fillMethods: Controller = {
  GetFormData: get(anyone, (anyCall) => {
    const { scrambledId, memberId } = anyCall.read(is.record({ scrambledId: is.key, memberId: is.id }));
    const form = formByLink(anyCall, scrambledId);
    if (!form) return goneForm();
    const call = anyCall.inChurchService(form.ChurchServiceId);
    if (!memberId) return formToFill(call, form, ownPersonHere(call));
    const others = (id: number) => (call.may(Constructs.Members, Permissions.Read) ? call.findPerson(id) : undefined);
    const person = call.findOwnPerson(memberId) ?? others(memberId);
    // At the door, who has left since they booked is asked, too, although they are no member any more.
    const isOfChurch = person?.ChurchServiceIds.includes(form.ChurchServiceId);
    const isAtDoor = !isOfChurch && call.may(Constructs.ScheduleDates, Permissions.CheckIn);
    const status = formStatus(call, isAtDoor ? { ...form, LimitFormToOnlyMembers: false } : form, person);
    // An event names the person. It asks at each of its dates, and so does the next event with the same form.
    return formToFill(call, form, person, status === FormStatus.UserExceedMaxSubmission ? FormStatus.Enabled : status);
  }),

  SaveUserVisit: post(anyone, (call) => {
    const form = formByLink(call, call.read(is.key));
    if (form) call.store.save(forms, { ...form, Visits: form.Visits + 1 });
    return null;
  }),

  // One method runs at a time, so nobody else can take the last place between the question and the storing.
  SaveUserEntry: post(anyone, (anyCall) => {
    const entry = anyCall.read(sentEntry);
    const form = anyCall.store.get(forms, entry.FormId);
    if (!form || !isInService(anyCall.store, form.ChurchServiceId)) return FormSubmitResult.NotAvailable;
    const call = anyCall.inChurchService(form.ChurchServiceId);
    const person = ownPersonHere(call);
    if (formStatus(call, form, person) !== FormStatus.Enabled) return FormSubmitResult.NotAvailable;
    try {
      addSubmission(call, form, entry, person);
    } catch (failure) {
      // A form's number can be counted up; what it asks is told to those who have its link.
      const isRefused = failure instanceof Refusal && anyCall.text('scrambledFormId') !== form.ScrambledId;
      throw isRefused ? new Refusal(INCOMPLETE) : failure;
    }
    const mayAnswerAgain = formStatus(call, form, person) === FormStatus.Enabled;
    return mayAnswerAgain ? FormSubmitResult.Success : FormSubmitResult.SuccessAndNotAllowedToSubmitAgain;
  }),
};

export function formByLink(call: Call, scrambledId: string): Readonly<Form> | undefined {
  const form = call.store.find(forms, ({ ScrambledId }) => ScrambledId === scrambledId);
  return form && isInService(call.store, form.ChurchServiceId) ? form : undefined;
}

/** The form as it is shown to this person; its questions only when `status` lets them answer. */
export function formToFill(
  call: Call,
  form: Readonly<Form>,
  person: Readonly<Person> | undefined,
  status = formStatus(call, form, person),
): FormRenderVm {
  const isOpen = status === FormStatus.Enabled;
  const { Id, Name, Color, Language, ThanksMessage } = form;
  return {
    FormStatus: status,
    CurrentMemberName: person ? nameInFamily(call, person) : '',
    Model: {
      Id,
      Name,
      Color,
      Language,
      ThanksMessage: isOpen ? ThanksMessage : '',
      HeaderPhotoAttachment: { Path: call.store.get(attachments, form.BannerId)?.Path ?? '', AltText: form.BannerAltText },
      FormFields: isOpen ? form.Fields : [],
      CurrentMemberData: isOpen && person && !form.DisableAutoFill ? entryOf(form, knownAnswers(call, form, person)) : null,
    },
  };
}

function goneForm(): FormRenderVm {
  const Model = { Id: 0, Name: '', Color: '', Language: '', ThanksMessage: '', HeaderPhotoAttachment: {}, FormFields: [] };
  return { FormStatus: FormStatus.Disabled, CurrentMemberName: '', Model: { ...Model, CurrentMemberData: null } };
}

/** What the profile answers, as far as the caller may read it. */
function knownAnswers(call: Call, form: Readonly<Form>, person: Readonly<Person>): Answers {
  const profile = profileFields(call);
  const isOwn = !!call.findOwnPerson(person.Id);
  const answers: Answers = {};
  for (const field of form.Fields) {
    const source = profile.get(field.ChurchServiceMemberFieldId);
    if (!source || !(isOwn ? source.config.CanReadOnProfile : call.access && source.config.CanRead)) continue;
    const value = source.read(person, call) ?? undefined;
    if (answerText(field, value)) answers[field.Id] = value;
  }
  return answers;
}
