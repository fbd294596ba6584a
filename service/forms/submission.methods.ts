/*
 * Answers the requests of staff about submissions: listing them, reading or correcting one,
 * deleting it, linking it with a person and copying its answers into that person's profile. Each
 * method is declared with the right that it needs. Those that take one submission fetch it through
 * `seen`, which checks that the caller may see this very record, while the list and the statistics
 * of a form go through `findSubmissions`. `differences` compares a submission with the linked
 * profile, both for the hints in the views and for the copying, so these agree on what is left to
 * copy.
 */
import { Constants } from '@app/core/constants/constants';
import { takesAnswer } from '@app/core/enums/control-kinds';
import { MemberEntryType, SortDirection } from '@app/core/enums/enums';
import type {
  FormUserEntryDifference,
  FormUserEntryVm,
  MemberFormListItem,
  SubmissionsPage,
} from '@app/forms/records/submission-records';
import { FormSubmitResult } from '@app/forms/records/user-entry';
import { dateFormats } from '../admin/application-settings';
import { nameOf } from '../communication/addressees';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import { page } from '../framework/lists';
import { Controller, get, post, Right } from '../framework/method';
import * as is from '../framework/schema';
import { escapeHtml, Text } from '../framework/text';
import { givenReach } from '../people/entered-email';
import { changePeople } from '../people/list-changes';
import { readableFields } from '../people/member-fields';
import { Person } from '../people/records';
import { shownPhoto } from '../shared/photo';
import { entryOf, guestOf, plainLabel } from './answers';
import { Difference, differencesOf, profileAnswers, withAnswers } from './differences';
import { profileFields } from './profile-fields';
import { forms, heldSubmissionIds, removeSubmissions, Submission, submissions, submissionsOf } from './records';
import { managesForms, seesForms, seesSubmission } from './rights';
import { SamePersonFinder } from './same-person';
import { findSubmissions, linkedPerson, submissionsRequest } from './search';
import { sentEntry } from './sent-entry';
import { statisticsOf } from './statistics';
import { updateSubmission } from './submit';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  anonymous: { en: 'Anonymous', ar: 'بدون اسم' },
  saved: { en: 'The submission was saved.', ar: 'تم حفظ الرد.' },
  deleted: { en: 'The submission was deleted.', ar: 'تم حذف الرد.' },
  held: { en: 'A booking or a check-in relies on this submission.', ar: 'يوجد حجز أو تسجيل حضور يعتمد على هذا الرد.' },
  linked: { en: 'The submission was linked with the person.', ar: 'تم ربط الرد بالشخص.' },
  unlinked: { en: 'The submission is no longer linked.', ar: 'تم إلغاء ربط الرد.' },
  nothingToCopy: { en: 'The profile already holds these answers.', ar: 'الملف الشخصي يحتوي على هذه الإجابات بالفعل.' },
  updated: { en: 'The profile was updated.', ar: 'تم تحديث الملف الشخصي.' },
} satisfies Record<string, Text>;

/**
 * Comparing and copying touch both sides, the submission and the profile, so the right to only one
 * of them isn't enough.
 */
const updatesProfiles: Right = (call) => managesForms(call) && call.may(Constructs.Members, Permissions.Edit);

/** What staff do with the answers. */
export const submissionMethods: Controller = {
  ListFormUserEntries: post(seesForms, (call): SubmissionsPage => {
    const request = call.read(submissionsRequest);
    const { form, found } = findSubmissions(call, request);
    // `toSorted` makes a copy, so the reversal below leaves the search's own list as it was.
    const inOrder = found.toSorted(byDate);
    // Without a sort in the request, the newest come first. Reversing turns the order of equal
    // dates round as well, so the higher id leads there.
    if (request.Sort?.SortDirection !== SortDirection.Ascending) inOrder.reverse();
    const answer = page(inOrder, { Page: request.Page, PageSize: Math.max(request.PageSize, 0) });
    // Made once for the whole page. `profile` is handed to `differences` below because its default
    // would work the profile fields out again for each row.
    const [finder, held, profile] = [new SamePersonFinder(call), heldSubmissionIds(call.store), profileFields(call)];
    // The photo needs the right to read that field and a real link; a merely suggested person's
    // photo is not shown.
    const showsPhotos = readableFields(call)('Photo');
    const Data = answer.Data.map((submission) => {
      const [linked, guest] = [linkedPerson(call, submission), guestOf(form, submission)];
      // A likely person is looked for only when nobody is linked. `MemberId` then holds the
      // suggestion's id, so a client has to read `IsMemberConnected` to tell a link from a guess;
      // 0 means neither.
      const match = linked ? undefined : finder.likely(guest);
      return {
        Id: submission.Id,
        Responder: nameOf(call, linked ?? guest) || guest.Email || call.say(texts.anonymous),
        CreateDate: submission.CreateDate,
        PhotoPath: shownPhoto((showsPhotos && linked) || {}),
        MemberId: (linked ?? match)?.Id ?? 0,
        IsMemberConnected: !!linked,
        SuggestedMemberName: match ? nameOf(call, match) : '',
        HasProfileUpdate: differences(call, submission, profile).length > 0,
        DisableDelete: held.has(submission.Id),
      };
    });
    // `Data` has to follow the spread, as it replaces the raw submissions of the page with the
    // rows made above.
    return { ...answer, Data, CanEditEntries: managesForms(call) };
  }),

  InitializeFormAdvancedSearch: get(seesForms, (call) => call.record(forms, call.number('formId')).Fields.filter(takesAnswer)),

  ListFormStatistics: post(managesForms, (call) => {
    const { form, found } = findSubmissions(call, call.read(submissionsRequest));
    return statisticsOf(form, found, submissionsOf(call.store, form.Id).length);
  }),

  GetFormResponse: get(seesForms, (call): FormUserEntryVm => {
    const submission = seen(call, call.id);
    const [form, person] = [call.record(forms, submission.FormId), linkedPerson(call, submission)];
    return {
      Id: submission.Id,
      FormUserEntry: entryOf(form, submission.Answers, submission.Id),
      FormFields: form.Fields,
      CanEditEntry: managesForms(call),
      DisableDelete: heldSubmissionIds(call.store).has(submission.Id),
      HasProfileUpdate: differences(call, submission).length > 0,
      LinkedMemberId: person?.Id ?? 0,
      LinkedMemberName: person ? nameOf(call, person) : '',
      MemberPhotoPath: shownPhoto((readableFields(call)('Photo') && person) || {}),
      SubmittedOn: submission.CreateDate,
    };
  }),

  UpdateUserEntry: post(managesForms, (call) => {
    const entry = call.read(sentEntry);
    // `seen` runs before the update starts, so a submission that the caller may not see is refused
    // with nothing written.
    updateSubmission(call, seen(call, entry.FormUserEntryId), entry);
    return new Success(FormSubmitResult.Success, { message: texts.saved });
  }),

  DeleteResponse: post(managesForms, (call) => {
    const submission = seen(call, call.id);
    // `DisableDelete` in the views is only a hint and may be out of date by now, so the hold is
    // asked for again right before the removal.
    if (heldSubmissionIds(call.store).has(submission.Id)) throw new Refusal(texts.held);
    removeSubmissions(call.store, [submission]);
    return new Success(null, { message: texts.deleted });
  }),

  LinkUserEntryMember: post(seesForms, (call) => {
    const { FormUserEntryId, MemberId } = call.read(is.record({ FormUserEntryId: is.id, MemberId: is.id }));
    const submission = seen(call, FormUserEntryId);
    // Another link in its place takes the old one back, which needs the right to unlink.
    if (linkedPerson(call, submission) && !managesForms(call)) throw new NotAllowed();
    // `call.person` refuses somebody outside the caller's reach before anything is saved. Only
    // `MemberId` changes; `SenderId` goes on naming who sent the entry.
    call.store.save(submissions, { ...submission, MemberId: call.person(MemberId).Id });
    return new Success(null, { message: texts.linked });
  }),

  UnLinkMemberFromUserEntry: post(managesForms, (call) => {
    call.store.save(submissions, { ...seen(call, call.id), MemberId: null });
    return new Success(null, { message: texts.unlinked });
  }),

  GetFormUserEntryLinkedToMemberDifferences: get(updatesProfiles, (call): FormUserEntryDifference[] =>
    differences(call, seen(call, call.number('userEntryId'))).map(({ field, given, held }) => {
      const isDay = field.EntryTypeId === MemberEntryType.Date;
      // Days are written in the church service's own format, and an empty one stays empty instead
      // of being read as a date. Escaping comes last, so it covers the text in its final form.
      const shown = (text: string) =>
        escapeHtml(isDay && text ? writtenDay(text, dateFormats[call.churchService.DateFormatMode]) : text);
      return {
        FormFieldId: field.Id,
        Alias: plainLabel(field),
        MemberFieldEnum: field.MemberField,
        FormFieldValue: shown(given),
        MemberFieldValue: shown(held),
      };
    }),
  ),

  UpdatePerson: post(updatesProfiles, (call) => {
    const { UserEntryId, FormFieldIds } = call.read(is.record({ UserEntryId: is.id, FormFieldIds: is.ids }));
    const submission = seen(call, UserEntryId);
    // The differences are worked out anew rather than taken from the client: if it asks for fields
    // 4 and 7 and only 7 still differs, only 7 is copied. With none left, the request is refused
    // below and the profile isn't touched.
    const chosen = differences(call, submission).filter(({ field }) => FormFieldIds.includes(field.Id));
    if (chosen.length === 0) throw new Refusal(texts.nothingToCopy);
    const change = (person: Readonly<Person>) => {
      const changed = withAnswers<Person>(call, person, chosen);
      // `givenReach` gets the person before and after the change; its values are spread last and
      // so win over the copied answers.
      return { ...changed, ...givenReach(call, person, changed) };
    };
    return changePeople(call, [call.person(submission.MemberId)], 'update', change, texts.updated);
  }),

  ListMemberForm: get(managesForms, (call) => {
    const { MemberId, Page, PageSize } = call.read(is.record({ ...is.listFields, MemberId: is.id }));
    // Refuses a person whom the caller can't reach before any of their submissions are gathered.
    const { Id } = call.person(MemberId);
    // `records` keeps to the caller's church service, so what the person sent elsewhere is missing
    // here. Sorting comes before the mapping because `byDate` needs `Id`, which the rows carry
    // under another name.
    const rows = call
      .records(submissions)
      .filter((one) => one.MemberId === Id && !one.IsCancelled)
      .sort(byDate)
      .map((one): MemberFormListItem => ({
        FormEntryId: one.Id,
        FormName: call.record(forms, one.FormId).Name,
        CreateDate: one.CreateDate,
      }));
    return page(rows.reverse(), { Page, PageSize });
  }),
};

/**
 * Compares the dates as texts, which is right only while `CreateDate` is written in a form that
 * sorts by time. The id decides between equal dates: submissions 8 and 9 of the same moment keep
 * their order from one request to the next, so neither is repeated or lost between two pages.
 */
function byDate(a: Readonly<Submission>, b: Readonly<Submission>): number {
  if (a.CreateDate === b.CreateDate) return a.Id - b.Id;
  return a.CreateDate < b.CreateDate ? -1 : 1;
}

/**
 * Refuses in two steps: an id that is unknown or belongs to another church service counts as not
 * found, and a record of this one that the caller may not see as not allowed.
 */
function seen(call: Call, id: number): Readonly<Submission> {
  const submission = call.record(submissions, id);
  if (!seesSubmission(call)(submission)) throw new NotAllowed();
  return submission;
}

/**
 * The linked person is looked up again through `findPerson`, which gives only people within the
 * caller's reach. The list is therefore empty without a link or for a person out of reach, just as
 * when nothing differs.
 */
function differences(call: Call, submission: Readonly<Submission>, profile = profileFields(call)): Difference[] {
  const person = call.findPerson(linkedPerson(call, submission)?.Id);
  return person ? differencesOf(call, profileAnswers(profile, call.record(forms, submission.FormId), submission), person) : [];
}
