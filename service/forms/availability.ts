import { Constants } from '@app/core/constants/constants';
import { FormStatus, GroupSearchType } from '@app/core/enums/enums';
import { isOffered } from '../admin/features';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { filtered, matching } from '../people/filter';
import { memberFilter } from '../people/filter-fields';
import { people, Person } from '../people/records';
import { Form, submissionsOf } from './records';

/** Neither past its date nor full; where forms are switched off, none takes answers. */
export function hasRoom(call: Call, form: Readonly<Form>): boolean {
  if (!isOffered(call.store, form.ChurchServiceId, Constants.Security.Constructs.Forms)) return false;
  if (form.ExpireDate && form.ExpireDate < call.today) return false;
  return !form.MaxResponses || submissionsOf(call.store, form.Id).length < form.MaxResponses;
}

/** Whether it takes answers at all, whoever gives them. */
export const isOpen = (call: Call, form: Readonly<Form>) => form.IsShared && hasRoom(call, form);

/** The signed-in user's person, when they belong to the church that the call is about. */
export function ownPersonHere(call: Call): Readonly<Person> | undefined {
  const person = call.store.get(people, call.identity.user?.MemberId);
  return person && !person.IsDeleted && (call.access || person.AccountId === call.accountId) ? person : undefined;
}

/** Whether the form takes an answer of this person now; nobody stands for a visitor. */
export function formStatus(call: Call, form: Readonly<Form>, person: Readonly<Person> | undefined): FormStatus {
  if (!isOpen(call, form)) return FormStatus.Disabled;
  if (!form.LimitFormToOnlyMembers) return FormStatus.Enabled;
  if (!person) return call.identity.user ? FormStatus.NotEligibleToAccessForm : FormStatus.OnlyForLoggedInUsers;
  if (person.IsPendingApproval) return FormStatus.NotAvailableForPendingMember;
  if (!isEligible(call, form, person)) return FormStatus.NotEligibleToAccessForm;
  const own = submissionsOf(call.store, form.Id).filter(({ SenderId }) => SenderId === person.Id);
  const isUsedUp = form.LimitMemberResponses && own.length >= form.LimitMemberResponses;
  return isUsedUp ? FormStatus.UserExceedMaxSubmission : FormStatus.Enabled;
}

/** Whether the form is for everybody but the people of this group, which only the group can tell. */
export function keepsOut(call: Call, form: Readonly<Form>, groupId: number): boolean {
  if (!isOpen(call, form) || !form.LimitFormToOnlyMembers || !form.RestrictFormToMemberCriteria) return false;
  const { GroupSearchType: search, Groups } = is.checked(memberFilter, form.AdvancedSearchFilter ?? {});
  return search === GroupSearchType.Out && !!Groups?.includes(groupId);
}

function isEligible(call: Call, form: Readonly<Form>, person: Readonly<Person>): boolean {
  if (!person.ChurchServiceIds.includes(form.ChurchServiceId)) return false;
  if (!form.RestrictFormToMemberCriteria || !form.AdvancedSearchFilter) return true;
  const criteria = is.checked(memberFilter, form.AdvancedSearchFilter);
  // People learn whether a form is for them; of others, staff learn no more than a search tells them.
  const search = call.findOwnPerson(person.Id) ? matching : filtered;
  return search(call, [person], { ...criteria, IsAdvancedSearch: true, SearchText: '', FamilySearchType: undefined }).length > 0;
}
