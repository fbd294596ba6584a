import type { ChurchEditVm, DioceseChurchDto, SubChurchDto } from '@app/admin/records/church';
import { Constants } from '@app/core/constants/constants';
import { ReasonOfCancellation, ServiceType } from '@app/core/enums/enums';
import { accessTo, isAdministrator, memberRole, servicesOf } from '../account/access';
import { assignmentsOf, revoke } from '../account/granting';
import { isOwnPassword } from '../account/own-password';
import { RoleAssignment, roleAssignments, users } from '../account/records';
import { signOutEverywhere } from '../account/sessions';
import { messages } from '../communication/records';
import { cancel } from '../communication/send';
import { FollowUpAction, followUpActions, followUps } from '../follow-up/records';
import { InvalidForm, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { unpaged } from '../framework/lists';
import { administrator, Controller, get, may, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Store, Stored } from '../framework/store';
import { escapeHtml, Text } from '../framework/text';
import { belongingTo, followHome } from '../people/moved-home';
import { fullName } from '../people/names';
import { areaList, countryList, stateList } from '../people/places';
import { groups, people } from '../people/records';
import { dashboardUrl } from '../shell/menu';
import { churchFields, churchValues, SAVED, withDatesOfCountry } from './church-fields';
import { hasMoney } from './held-money';
import { accountOf, childrenOf, placesOf, withDescendants } from './hierarchy';
import { isHidden } from './known-services';
import { addBelow, managedService, mayManage, peopleCount } from './own-services';
import { ChurchService, churchServices } from './records';
import { freeTenantName } from './site';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  deleted: { en: '{name} was deleted.', ar: 'تم حذف {name}.' },
  noDiocese: { en: 'Only a diocese has churches of its own.', ar: 'الإيبارشية وحدها لها كنائس تابعة.' },
  hasMinistries: { en: 'Please delete its ministries first.', ar: 'من فضلك احذف الخدمات التابعة لها أولًا.' },
  hasMoney: {
    en: "{name} has gifts or paid registrations in its books, which would be lost. It can't be deleted.",
    ar: 'لدى {name} تبرعات أو حجوزات مدفوعة في سجلاتها وستُفقد، لذلك لا يمكن حذفها.',
  },
  isAccount: { en: "The account's own church can't be deleted here.", ar: 'لا يمكن حذف كنيسة الحساب من هنا.' },
  wrongPassword: { en: 'The password is incorrect.', ar: 'كلمة المرور غير صحيحة.' },
} satisfies Record<string, Text>;

/** The church form's record; what it names as its id is the church service's id as text. */
const churchForm = is.record({ ...churchFields, ScrambledChurchId: is.orNull(is.key) });

const cancellationForm = is.record({
  Password: is.password,
  ReasonOfCancellation: is.oneOf(ReasonOfCancellation, ReasonOfCancellation.Others),
  AdditionalComments: is.longText,
  SwitchingToCompetitor: is.text(),
});

interface Cancellation extends Stored {
  AccountId: number;
  Reason: ReasonOfCancellation;
  Comments: string;
  SwitchingTo: string;
}

const cancellations = kind<Cancellation>('cancellation');

/** The methods on churches and ministries that the account controller holds. */
export const churchMethods: Controller = {
  GetDioceseChurchServices: get(administrator, (call) =>
    unpaged(
      childrenOf(call.store, accountOf(call.store, call.churchService).Id)
        .filter((service) => service.ServiceType === ServiceType.Church && accessTo(call.store, call.user, service, false))
        .map((service) => listed(call, service))
        .sort((a, b) => a.ChurchServiceName.localeCompare(b.ChurchServiceName)),
    ),
  ),

  EditChurch: get(administrator, (call) => formOf(call, Number(call.rest) ? managedService(call, call.rest) : undefined)),
  EditCurrentChurch: get(administrator, (call) =>
    formOf(call, managedService(call, placesOf(call.store, call.churchService).at(-1)!.Id)),
  ),

  AddUpdateSubChurch: post(administrator, (call) => {
    const form = call.read(churchForm);
    const stored = form.ScrambledChurchId ? managedService(call, form.ScrambledChurchId) : undefined;
    const values = churchValues(call, form, stored);
    const saved = withDatesOfCountry(stored ? { ...stored, ...values } : addChurch(call, values));
    call.store.save(churchServices, saved);
    return new Success(listed(call, saved), { message: SAVED });
  }),

  DeleteMinistry: post(signedIn, (call) => {
    const { MinistryIdScrambled } = call.read(is.record({ MinistryIdScrambled: is.key }));
    const service = managedService(call, MinistryIdScrambled, Permissions.Delete);
    const { store, churchService: current } = call;
    if (service.ParentId === null) throw new Refusal(texts.isAccount);
    if (childrenOf(store, service.Id).length > 0) throw new Refusal(texts.hasMinistries);
    if (hasMoney(store, service.Id)) throw new Refusal(texts.hasMoney, { name: service.Name });
    // Texts for later are paid already.
    const unsent = store.all(messages).filter((one) => one.ChurchServiceId === service.Id && one.IsPending);
    for (const message of unsent) cancel(call.inChurchService(service.Id), message);
    keepPeople(call, service, service.ParentId);
    for (const one of store.all(roleAssignments).filter(({ ChurchServiceId }) => ChurchServiceId === service.Id))
      leaveOffice(store, one);
    store.remove(churchServices, service.Id);
    const [own] = servicesOf(store, call.user).sort(
      (a, b) => Number(b.Id === service.ParentId) - Number(a.Id === service.ParentId),
    );
    const next = own && service.Id === current.Id ? `/${own.Id}${dashboardUrl(false)}` : null;
    return new Success(next, { message: texts.deleted, values: { name: service.Name } });
  }),

  CancelAccount: post(may(Constructs.AccountOwner, Permissions.Delete), cancelAccount),
};

function cancelAccount(call: Call): Success {
  const form = call.read(cancellationForm);
  if (!isOwnPassword(call, form.Password)) throw new InvalidForm([texts.wrongPassword]);
  const account = managedService(call, call.accountId);
  call.store.save(churchServices, { ...account, CancelledOn: call.now.toISOString() });
  call.store.add(cancellations, {
    AccountId: account.Id,
    Reason: form.ReasonOfCancellation,
    Comments: form.AdditionalComments,
    SwitchingTo: form.SwitchingToCompetitor,
  });
  const [other] = servicesOf(call.store, call.user);
  signOutLocked(call);
  return new Success(true, { redirect: other && `/${other.Id}${dashboardUrl(false)}` });
}

function formOf(call: Call, service: Readonly<ChurchService> | undefined): ChurchEditVm {
  const place = service ?? accountOf(call.store, call.churchService);
  const Model: SubChurchDto = {
    ScrambledChurchId: service ? String(service.Id) : null,
    Name: service?.Name ?? '',
    PhotoFile: null,
    PhotoPath: service?.PhotoPath || null,
    CityId: place.CityId,
    AreaId: service?.AreaId ?? 0,
    AreaName: service?.AreaName ?? '',
    AddressLine: service?.AddressLine ?? '',
    ZipCode: service?.ZipCode ?? '',
    EmailReplyTo: service?.EmailReplyTo ?? '',
    EmailSenderName: service?.EmailSenderName ?? '',
    CountryId: place.CountryId,
  };
  return {
    Countries: countryList(call.language, place.CountryId),
    Cities: stateList(place.CountryId),
    Areas: areaList(call.store, place.CityId),
    Model,
  };
}

function addChurch(call: Call, values: ReturnType<typeof churchValues>): ChurchService {
  const account = managedService(call, call.accountId);
  if (account.ServiceType !== ServiceType.Diocese) throw new Refusal(texts.noDiocese);
  const TenantName = freeTenantName(call.store, values.Name);
  return addBelow(call.store, account, { ...values, TenantName, ServiceType: ServiceType.Church });
}

function listed(call: Call, service: Readonly<ChurchService>): DioceseChurchDto {
  const { store } = call;
  return {
    Id: service.Id,
    ChurchServiceId: service.Id,
    ChurchServiceIdScrambled: String(service.Id),
    ChurchServiceName: service.Name,
    PhotoPath: service.PhotoPath,
    PeopleCount: peopleCount(store, service.Id),
    Admins: administratorsOf(store, service).join(', '),
    Address: [service.AddressLine, service.AreaName, service.ZipCode].filter(Boolean).map(escapeHtml).join(', '),
    CanEdit: mayManage(call, service),
    CanDelete: mayManage(call, service, Permissions.Delete),
  };
}

function administratorsOf(store: Call['store'], service: Readonly<ChurchService>): string[] {
  return store
    .all(roleAssignments)
    .filter((one) => one.ChurchServiceId === service.Id)
    .map((one) => store.get(users, one.UserId)!)
    .filter((user) => {
      const access = accessTo(store, user, service, false);
      return access !== undefined && isAdministrator(access.role);
    })
    .map((user) => fullName(store.get(people, user.MemberId)!.Name, service));
}

/**
 * People who belong to nothing but the deleted ministry go on in the one above it; its groups go with it. Follow-ups go with
 * the person: from a ministry to the one above, from a church to the home church or the diocese. Those of a hidden ministry
 * nobody else may read.
 */
function keepPeople(call: Call, deleted: Readonly<ChurchService>, aboveId: number): void {
  const { store } = call;
  const deletedId = deleted.Id;
  store.removeWhere(groups, (group) => group.ChurchServiceId === deletedId);
  for (const person of store.all(people)) {
    if (!person.ChurchServiceIds.includes(deletedId)) continue;
    const left = person.ChurchServiceIds.filter((id) => id !== deletedId);
    const after = { ...person, ...belongingTo(store, person, left.length > 0 ? left : [aboveId]) };
    store.save(people, after);
    followHome(call, person, after);
    if (!isHidden(store, deleted)) {
      const [, above] = placesOf(store, deleted);
      handOverFollowUps(store, person.Id, deletedId, above?.Id ?? (after.HomeChurchId || after.ChurchServiceIds[0]));
    }
  }
}

/** Their label is one of the church service's own, so it goes along by its name. */
function handOverFollowUps(store: Store, personId: number, fromId: number, ChurchServiceId: number): void {
  for (const one of store.naming(followUps, 'MemberId', personId)) {
    if (one.ChurchServiceId !== fromId) continue;
    const Name = store.get(followUpActions, one.ActionId)?.Name;
    const isSame = (other: Readonly<FollowUpAction>) => other.ChurchServiceId === ChurchServiceId && other.Name === Name;
    const action = Name && (store.find(followUpActions, isSame) ?? store.add(followUpActions, { ChurchServiceId, Name }));
    store.save(followUps, { ...one, ChurchServiceId, ActionId: action ? action.Id : null });
  }
}

/** Whoever worked only there stays a user, and has the member area of the church that is theirs now. */
function leaveOffice(store: Call['store'], held: Readonly<RoleAssignment>): void {
  const isActive = ({ Status }: Readonly<RoleAssignment>) => Status === Constants.UserStatus.Active;
  const others = assignmentsOf(store, held.UserId).filter(({ Id }) => Id !== held.Id);
  if (!isActive(held) || others.some(isActive)) return revoke(store, held);
  const user = store.get(users, held.UserId)!;
  const { HomeChurchId, ChurchServiceIds } = store.get(people, user.MemberId)!;
  const home = store.get(churchServices, HomeChurchId || ChurchServiceIds[0])!;
  store.save(roleAssignments, { ...held, ChurchServiceId: home.Id, RoleId: memberRole(store, home).Id, GroupIds: [] });
  store.save(users, { ...user, ChurchServiceId: home.Id });
}

/** Signs out everybody who has no church service left. */
function signOutLocked({ store, churchService }: Call): void {
  const places = new Set(withDescendants(store, accountOf(store, churchService)).map((service) => service.Id));
  for (const { ChurchServiceId, UserId } of store.all(roleAssignments)) {
    const user = places.has(ChurchServiceId) && store.get(users, UserId);
    if (user && servicesOf(store, user).length === 0) signOutEverywhere(store, UserId);
  }
}
