// What other areas get to know of forms.
import { takesAnswer } from '@app/core/enums/control-kinds';
import { FieldType, FormStatus, MemberEntryType } from '@app/core/enums/enums';
import type { MenuItem } from '@app/core/state/user-settings';
import { CardAudience } from '@app/pages/cards/card-enums';
import { dateFormats } from '../admin/application-settings';
import { guestsComeFrom } from '../communication/addressees';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import type { CardSource } from '../pages/card-sources';
import type { Person } from '../people/records';
import { attachments, holdsAttachments } from '../shared/attachments';
import { answerText, guestOf, plainLabel } from './answers';
import { formStatus, hasRoom } from './availability';
import { filesOf, Form, FormField, forms, Submission, submissions } from './records';
import { seesForms, seesSubmission } from './rights';

const placeOf = ({ Id }: Readonly<FormField>) => `[FORM_FIELD_${Id}]`;
const bannerOf = ({ store }: Call, form: Readonly<Form>) => store.get(attachments, form.BannerId)?.Path ?? '';

holdsAttachments((call, { Id }) => {
  const maySee = seesSubmission(call);
  return call.records(submissions).some((one) => filesOf(one).includes(Id) && maySee(one));
});

guestsComeFrom({
  find(call, id, wasSeen) {
    const submission = call.findRecord(submissions, id);
    if (!submission || !(wasSeen || seesSubmission(call)(submission))) return undefined;
    const form = call.record(forms, submission.FormId);
    return { ...guestOf(form, submission), Values: answerValues(call, form, submission) };
  },
  placeholders(call, formId) {
    const fields = seesForms(call) ? call.record(forms, formId).Fields.filter(takesAnswer) : [];
    return fields.map((one) => ({
      Key: placeOf(one),
      Value: plainLabel(one),
      Description: placeOf(one),
      FieldType: FieldType.Form,
    }));
  },
});

/** The answers by their placeholders in letters. */
export function answerValues(call: Call, form: Readonly<Form>, { Answers }: Readonly<Submission>): Record<string, string> {
  const values = form.Fields.map((field) => {
    const text = answerText(field, Answers[field.Id]);
    const isDay = text && field.EntryTypeId === MemberEntryType.Date;
    return [placeOf(field), isDay ? writtenDay(text, dateFormats[call.churchService.DateFormatMode]) : text];
  });
  return Object.fromEntries(values);
}

export const formSource: CardSource = {
  choices: (call) =>
    call
      .records(forms)
      .filter(({ IsShared }) => IsShared)
      .map((form) => ({ Key: form.Id, Value: form.Name, Description: bannerOf(call, form) })),

  show(call, id, audience) {
    const form = call.findRecord(forms, id);
    if (!form) return undefined;
    const isOpen = form.IsShared && hasRoom(call, form) && !(form.LimitFormToOnlyMembers && audience === CardAudience.Guest);
    return isOpen || !audience ? { ImageUrl: bannerOf(call, form), FormIdScrambled: form.ScrambledId } : undefined;
  },
};

/** The forms on a member's menu: those that are meant for it and still take their answer. */
export function formMenuItems(call: Call, person: Readonly<Person> | undefined): MenuItem[] {
  return call
    .records(forms)
    .filter((form) => form.IsVisibleToMemberAccess && formStatus(call, form, person) === FormStatus.Enabled)
    .map(({ ScrambledId, Name }) => {
      const Url = `/forms/${ScrambledId}`;
      return { Key: Url, Url, Text: Name, Icon: 'list-alt', HelpIconTag: null, InTab: false, Children: [] };
    });
}
