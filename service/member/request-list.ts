import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import { plainText } from '@app/core/utilities/spelling.utility';
import type {
  PendingApprovalRequestVm,
  PendingApprovalsFilter,
  PendingApprovalsListVm,
} from '@app/member/requests/request-records';
import { knownName } from '../admin/known-services';
import { isMessageOperation, recipientsAnswer } from '../communication/recipients';
import { Bare, NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { page, selected, unpaged } from '../framework/lists';
import { Controller, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { momentCell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { mayBeSame } from '../people/duplicates';
import { relativesOf } from '../people/family';
import { readableFields } from '../people/member-fields';
import { areAccentsAlike, fullName } from '../people/names';
import { personChoice } from '../people/person-choice';
import { people, Person } from '../people/records';
import { cleanName, searchTest } from '../people/search';
import { shownPhoto } from '../shared/photo';
import { hasAccount, linkable, markRequest, marksOf, ministriesToJoin, waitingPeople, waitingPerson } from './requests';

const { Constructs, Permissions } = Constants.Security;
const mayRead = may(Constructs.MemberAccess, Permissions.Read);
const mayLink = may(Constructs.MemberAccess, Permissions.Link);
const MOST_CHOICES = 20;

const texts = {
  file: { en: 'Member Requests', ar: 'طلبات الأعضاء' },
  name: { en: 'Name', ar: 'الاسم' },
  email: { en: 'Email', ar: 'البريد الإلكتروني' },
  mobile: { en: 'Mobile Phone', ar: 'الموبايل' },
  date: { en: 'Request Date', ar: 'تاريخ الطلب' },
  linked: { en: 'The request was linked.', ar: 'تم ربط الطلب.' },
  unlinked: { en: 'The request was unlinked.', ar: 'تم إلغاء ربط الطلب.' },
  notLinkable: { en: 'Please choose a person who has no account yet.', ar: 'من فضلك اختر شخصًا ليس لديه حساب بعد.' },
} satisfies Record<string, Text>;

const sentFilter = is.record({
  ...is.listFields,
  IsFlagged: is.orNull(is.flag),
  IsIncludeFamilyMembers: is.flag,
  OperationType: is.oneOf(BulkOperationType, BulkOperationType.List),
  CommunicateWith: is.oneOf(FamilySearchType, FamilySearchType.All),
} satisfies is.FieldsOf<PendingApprovalsFilter, 'ExtraInfo'>);

export const requestListMethods: Controller = {
  ListMemberAccessPendingApprovals: post(mayRead, (call) => {
    const filter = call.read(sentFilter);
    const found = filtered(call, filter);
    if (isMessageOperation(filter.OperationType)) {
      return recipientsAnswer(call, filter.OperationType, selected(found, filter), filter.CommunicateWith);
    }
    if (filter.OperationType === BulkOperationType.Export) return exported(call, selected(found, filter), filter);

    const showsPhoto = readableFields(call)('Photo');
    const rows = page(
      found.map((person) => rowOf(call, person, showsPhoto)),
      filter,
    );
    const known = mayLink(call) ? linkable(call) : [];
    const byName = Map.groupBy(known, (one) => plainText(cleanName(one, call.churchService)));
    return {
      PendingApprovalRequests: { ...rows, Data: rows.Data.map((row) => withSuggestion(call, row, known, byName)) },
      Ministries: ministriesToJoin(call).map(({ Id, Name, ParentId }) => ({
        Key: Id,
        Value: Name,
        Description: knownName(call, ParentId),
      })),
    } satisfies PendingApprovalsListVm;
  }),

  updateFlag: post(mayRead, (call) => {
    const { IsFlagged, MemberId } = call.read(is.record({ IsFlagged: is.flag, MemberId: is.id }));
    markRequest(call.store, waitingPerson(call, MemberId).Id, { IsFlagged });
    return true;
  }),

  GetAvailableMembersToPendingApprovalConnect: get(mayLink, (call) => {
    const found = linkable(call).filter(searchTest(call.text('text'), call.churchService, readableFields(call)));
    return new Bare(found.slice(0, MOST_CHOICES).map((person) => personChoice(call, person)));
  }),

  /** Only a note: the two become one person when the request is accepted. */
  ConnectPendingApprovalToMember: post(mayLink, (call) => {
    const { Id, ConnectedMemberId } = call.read(is.record({ Id: is.id, ConnectedMemberId: is.id }));
    const request = waitingPerson(call, Id);
    if (ConnectedMemberId && !linkable(call).some((one) => one.Id === ConnectedMemberId)) throw new Refusal(texts.notLinkable);
    markRequest(call.store, request.Id, { ConnectedMemberId });
    return new Success(true, { message: ConnectedMemberId ? texts.linked : texts.unlinked });
  }),
};

/** Relatives who were registered along have no account of their own. */
function filtered(call: Call, { SearchText, IsFlagged, IsIncludeFamilyMembers }: is.Output<typeof sentFilter>) {
  const isUser = hasAccount(call.store);
  return waitingPeople(call)
    .filter(searchTest(SearchText, call.churchService, readableFields(call)))
    .filter((person) => IsIncludeFamilyMembers || !person.FamilyId || isUser(person))
    .filter(({ Id }) => IsFlagged === null || marksOf(call.store, Id).IsFlagged === IsFlagged);
}

function rowOf(call: Call, person: Readonly<Person>, showsPhoto: boolean): PendingApprovalRequestVm {
  const photo = showsPhoto ? person : { PhotoPath: null };
  return {
    Id: person.Id,
    FullName: fullName(person.Name, call.churchService),
    PhotoPath: shownPhoto(photo),
    MemberHasPhoto: !!photo.PhotoPath,
    FamilyMembersCount: 1,
    IsConnected: false,
    IsFlagged: marksOf(call.store, person.Id).IsFlagged,
    SuggestedMemberId: null,
    SuggestedMemberName: '',
    RequestDate: momentText(new Date(person.CreatedOn)),
  };
}

/** What takes a look at all people is worked out for one page only. */
function withSuggestion(
  call: Call,
  row: PendingApprovalRequestVm,
  known: Readonly<Person>[],
  byName: Map<string, Readonly<Person>[]>,
): PendingApprovalRequestVm {
  const { store, churchService: service } = call;
  const person = store.get(people, row.Id)!;
  const { ConnectedMemberId } = marksOf(store, row.Id);
  const linked = known.find(({ Id }) => Id === ConnectedMemberId);
  const name = cleanName(person, service);
  const isExact = (one: Readonly<Person>) => cleanName(one, service) === name;
  const namesakes = (byName.get(plainText(name)) ?? [])
    .filter((one) => areAccentsAlike(cleanName(one, service), name) && mayBeSame(one, person))
    .sort((a, b) => Number(isExact(b)) - Number(isExact(a)));
  // Anybody can ask with any number, so a suggestion by it would tell the reader whose it is.
  const isReadable = readableFields(call);
  const [email, mobile] = [isReadable('Email') && person.Email.toLowerCase(), isReadable('Mobile') && person.Mobile];
  const same =
    linked ??
    namesakes.find(({ Birthdate }) => Birthdate && Birthdate === person.Birthdate) ??
    namesakes.find(({ Email, Mobile }) => (email && Email.toLowerCase() === email) || (mobile && Mobile === mobile)) ??
    // "Hung" may be Hùng or Hưng.
    namesakes.find((one) => isExact(one) || namesakes.length === 1);
  return {
    ...row,
    FamilyMembersCount: relativesOf(call, person.FamilyId).length || 1,
    IsConnected: !!linked,
    SuggestedMemberId: same?.Id ?? null,
    SuggestedMemberName: same ? personChoice(call, same).Description : '',
  };
}

function exported(call: Call, chosen: Readonly<Person>[], filter: is.Output<typeof sentFilter>) {
  if (!call.may(Constructs.Members, Permissions.Export)) throw new NotAllowed();
  const isReadable = readableFields(call);
  const rows = unpaged(
    chosen.map((person) => ({ ...rowOf(call, person, false), person })),
    filter,
  ).Data;
  return spreadsheet(call, texts.file, [
    [texts.name, texts.email, texts.mobile, texts.date].map((text) => call.say(text)),
    ...rows.map(({ FullName, RequestDate, person }) => [
      FullName,
      isReadable('Email') ? person.Email : '',
      isReadable('Mobile') ? person.Mobile : '',
      momentCell(RequestDate),
    ]),
  ]);
}
