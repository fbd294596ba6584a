import { Constants } from '@app/core/constants/constants';
import { ReasonOfCancellation, ServiceType } from '@app/core/enums/enums';
import { accessTo, isAdministrator, servicesOf } from '../account/access';
import { isPassword } from '../account/passwords';
import { roleAssignments, users } from '../account/records';
import { signOutEverywhere } from '../account/sessions';
import { InvalidForm, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { unpaged } from '../framework/lists';
import { administrator, Controller, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { escapeHtml, Text } from '../framework/text';
import { fullName } from '../people/names';
import { areaList, countryList, stateList } from '../people/places';
import { people } from '../people/records';
import { photoFields, photoPath } from '../shared/photo';
import { dashboardUrl } from '../shell/menu';
import { accountOf, childrenOf, withDescendants } from './hierarchy';
import { ChurchService, churchServices } from './records';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  saved: { en: 'Saved', ar: 'تم الحفظ' },
  deleted: { en: '{name} was deleted.', ar: 'تم حذف {name}.' },
  notFound: { en: 'This church was not found.', ar: 'لم يتم العثور على هذه الكنيسة.' },
  nameMissing: { en: 'Please enter a name.', ar: 'من فضلك أدخل الاسم.' },
  hasMinistries: { en: 'Please delete its ministries first.', ar: 'من فضلك احذف الخدمات التابعة لها أولًا.' },
  isAccount: { en: "The account's own church can't be deleted here.", ar: 'لا يمكن حذف كنيسة الحساب من هنا.' },
  wrongPassword: { en: 'The password is incorrect.', ar: 'كلمة المرور غير صحيحة.' },
} satisfies Record<string, Text>;

/** The church form's record; what it names as its id is the church service's id as text. */
const churchForm = is.record({
  ...photoFields,
  ScrambledChurchId: is.orNull(is.key),
  Name: is.text(),
  CityId: is.id,
  AreaId: is.id,
  AreaName: is.text(),
  AddressLine: is.text(500),
  ZipCode: is.text(),
  EmailReplyTo: is.text(),
  EmailSenderName: is.text(),
  CountryId: is.id,
});

type ChurchForm = is.Output<typeof churchForm>;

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
        .filter((service) => service.ServiceType === ServiceType.Church)
        .map((service) => listed(call, service)),
    ),
  ),

  EditChurch: get(administrator, (call) => formOf(call, Number(call.rest) ? editable(call, call.rest) : undefined)),
  EditCurrentChurch: get(administrator, (call) => formOf(call, call.churchService)),

  AddUpdateSubChurch: post(administrator, (call) => {
    const form = call.read(churchForm);
    if (!form.Name) throw new Refusal(texts.nameMissing);
    const stored = form.ScrambledChurchId ? editable(call, form.ScrambledChurchId) : undefined;
    const values = valuesOf(call, form, stored);
    const saved = stored ? { ...stored, ...values } : addChurch(call, values);
    call.store.save(churchServices, saved);
    return new Success(listed(call, saved), { message: texts.saved });
  }),

  DeleteMinistry: post(may(Constructs.Account, Permissions.Delete), (call) => {
    const service = editable(call, call.read(is.record({ MinistryIdScrambled: is.key })).MinistryIdScrambled);
    const { store, churchService: current } = call;
    if (service.ParentId === null) throw new Refusal(texts.isAccount);
    if (childrenOf(store, service.Id).length > 0) throw new Refusal(texts.hasMinistries);
    keepPeople(call, service.Id, service.ParentId);
    store.removeWhere(roleAssignments, (one) => one.ChurchServiceId === service.Id);
    store.remove(churchServices, service.Id);
    const next = service.Id === current.Id ? `/${service.ParentId}${dashboardUrl(false)}` : null;
    return new Success(next, { message: texts.deleted, values: { name: service.Name } });
  }),

  CancelAccount: post(may(Constructs.AccountOwner, Permissions.Delete), (call) => {
    const form = call.read(cancellationForm);
    if (!isPassword(form.Password, call.user.PasswordHash)) throw new InvalidForm([texts.wrongPassword]);
    const account = accountOf(call.store, call.churchService);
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
  }),
};

/** A church service that the user administers. */
function editable(call: Call, id: string): ChurchService {
  const service = call.store.get(churchServices, Number(id));
  const access = service && accessTo(call.store, call.user, service, false);
  if (!access || !isAdministrator(access.role)) throw new Refusal(texts.notFound);
  return service;
}

function formOf(call: Call, service: Readonly<ChurchService> | undefined) {
  const place = service ?? accountOf(call.store, call.churchService);
  const Model: ChurchForm = {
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

function valuesOf(call: Call, form: ChurchForm, stored: ChurchService | undefined): Partial<ChurchService> {
  const { ScrambledChurchId: _id, PhotoFile: _file, ...values } = form;
  return {
    ...values,
    PhotoPath: photoPath(call, form, stored?.PhotoPath),
    CountryId: form.CountryId || accountOf(call.store, call.churchService).CountryId,
  };
}

/** A new church takes over the account's settings. */
function addChurch({ store, churchService }: Call, values: Partial<ChurchService>): ChurchService {
  const { Id, ...account } = accountOf(store, churchService);
  return store.add(churchServices, { ...account, ...values, ServiceType: ServiceType.Church, ParentId: Id, TenantName: '' });
}

function listed({ store, user }: Call, service: Readonly<ChurchService>) {
  const access = accessTo(store, user, service, false);
  const isOwn = access !== undefined && isAdministrator(access.role);
  return {
    Id: service.Id,
    ChurchServiceId: service.Id,
    ChurchServiceIdScrambled: String(service.Id),
    ChurchServiceName: service.Name,
    PhotoPath: service.PhotoPath,
    PeopleCount: store.all(people).filter((person) => person.ChurchServiceIds.includes(service.Id) && !person.IsDeleted).length,
    Admins: administratorsOf(store, service).join(', '),
    Address: [service.AddressLine, service.AreaName, service.ZipCode].filter(Boolean).map(escapeHtml).join('<br>'),
    CanEdit: isOwn,
    CanDelete: isOwn,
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

/** People who belong to nothing but the deleted ministry go on in the one above it. */
function keepPeople({ store }: Call, deletedId: number, aboveId: number): void {
  for (const person of store.all(people)) {
    if (!person.ChurchServiceIds.includes(deletedId)) continue;
    const left = person.ChurchServiceIds.filter((id) => id !== deletedId);
    store.save(people, { ...person, ChurchServiceIds: left.length > 0 ? left : [aboveId] });
  }
}

/** Signs out everybody who has no church service left. */
function signOutLocked({ store, churchService }: Call): void {
  const places = new Set(withDescendants(store, accountOf(store, churchService)).map((service) => service.Id));
  for (const { ChurchServiceId, UserId } of store.all(roleAssignments)) {
    const user = places.has(ChurchServiceId) && store.get(users, UserId);
    if (user && servicesOf(store, user).length === 0) signOutEverywhere(store, UserId);
  }
}
