import { Constants } from '@app/core/constants/constants';
import type { DeletedMemberVm } from '@app/reports/people/people-records';
import { Bare, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { selected } from '../framework/lists';
import { Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Store } from '../framework/store';
import { escapeHtml, Text } from '../framework/text';
import { changePeople } from '../people/list-changes';
import { readableFields } from '../people/member-fields';
import { fullName, nameById } from '../people/names';
import { peopleRow } from '../people/people-list';
import { people, Person } from '../people/records';
import { lastActions, RevisionAction } from '../people/revisions';
import { isInScope } from '../people/scope';
import { byName, searchTest } from '../people/search';
import { shownPhoto } from '../shared/photo';
import { mayReportArchived, mayReportDeleted } from './report-links';
import { isWithin, pageOf } from './rows';

const texts = {
  restored: { en: 'People restored: {count}.', ar: 'عدد الأشخاص الذين تمت استعادتهم: {count}.' },
  changed: {
    en: 'The list has changed meanwhile. Please select the people again.',
    ar: 'تغيرت القائمة في هذه الأثناء. من فضلك اختر الأشخاص مرة أخرى.',
  },
} satisfies Record<string, Text>;

const deletedFilter = is.record({ ...is.listFields, FromDate: is.day, ToDate: is.day });

/** The deleted people that each user last listed. A request to restore "all" names no filter, and means these. */
const lastListed = new WeakMap<Store, Map<string, Set<number>>>();
const readerOf = ({ user, churchService }: Call) => `${user.Id} ${churchService.Id}`;

/** The people who were archived or deleted, and the way back. */
export const formerPeopleMethods: Controller = {
  ListArchivedMember: get(mayReportArchived, (call) => {
    const [toRow, archivalOf] = [peopleRow(call), whenAndWho(call, 'archive')];
    const found = pageOf(archivedPeople(call), { ...call.read(is.listRequest), Sort: null }, (person) => {
      const { on, byId } = archivalOf(person);
      return { ...toRow(person), ArchivedOn: on, ArchivedByNameLink: linkTo(call, byId) };
    });
    return new Bare(found);
  }),

  ListDeletedMember: get(mayReportDeleted, (call) => {
    const request = call.read(deletedFilter);
    const isReadable = readableFields(call);
    const deletionOf = whenAndWho(call, 'delete');
    const found = deletedPeople(call)
      .filter(searchTest(request.SearchText, call.churchService, isReadable))
      .map((person) => ({ person, byId: deletionOf(person).byId, Date: deletionOf(person).on }))
      .filter(({ Date }) => isWithin(Date, request.FromDate, request.ToDate))
      .sort((a, b) => b.Date.localeCompare(a.Date));
    const listed = lastListed.get(call.store) ?? new Map<string, Set<number>>();
    lastListed.set(call.store, listed.set(readerOf(call), new Set(found.map(({ person }) => person.Id))));
    return pageOf(found, request, ({ person, byId, Date }): DeletedMemberVm => ({
      MemberId: person.Id,
      MemberName: fullName(person.Name, call.churchService),
      PhotoUrl: shownPhoto(isReadable('Photo') ? person : {}),
      Date,
      DeletedByName: nameById(call, byId),
    }));
  }),

  BulkRestoreDeletedMember: post(mayReportDeleted, (call) => {
    const request = call.read(is.listRequest);
    const listed = lastListed.get(call.store)?.get(readerOf(call));
    const among = deletedPeople(call).filter(({ Id }) => !request.SelectAll || listed?.has(Id));
    const chosen = selected(among, request);
    // Another window of the same user may have listed others since.
    const confirmed = call.number('count') || chosen.length;
    if (chosen.length === 0 || chosen.length !== confirmed) throw new Refusal(texts.changed);
    return changePeople(call, chosen, 'restore', () => ({ IsDeleted: false }), texts.restored);
  }),
};

export function archivedPeople(call: Call): Readonly<Person>[] {
  return call.store
    .all(people)
    .filter((person) => person.IsArchived && !person.IsDeleted && isInScope(person, call.access!))
    .filter(searchTest(call.read(is.listRequest).SearchText, call.churchService, readableFields(call)))
    .sort(byName(call.churchService));
}

function deletedPeople({ store, access }: Call): Readonly<Person>[] {
  return store.all(people).filter((person) => person.IsDeleted && isInScope(person, access!));
}

function whenAndWho({ store }: Call, action: RevisionAction) {
  const actions = lastActions(store, action);
  return ({ Id, LastModifiedOn, LastModifiedById }: Readonly<Person>) => {
    const revision = actions.get(Id);
    return { on: momentText(new Date(revision?.Date ?? LastModifiedOn)), byId: revision?.ChangedById ?? LastModifiedById };
  };
}

/** HTML: the name, as a link where the reader may open the person. */
function linkTo(call: Call, personId: number): string {
  const name = escapeHtml(nameById(call, personId));
  const { getMemberDashboardUrl } = Constants.Actions.Core.Member;
  return call.findPerson(personId) ? `<a href="${getMemberDashboardUrl}/${personId}">${name}</a>` : name;
}
