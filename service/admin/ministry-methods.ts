import type {
  MinistryDto,
  MinistryViewModel,
  ParentChurchService,
  UserChurchServiceDto,
  UserChurchServices,
} from '@app/admin/records/ministry';
import { Constants } from '@app/core/constants/constants';
import { ServiceType } from '@app/core/enums/enums';
import { servicesOf } from '../account/access';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { administrator, Controller, get, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { photoFields, photoPath } from '../shared/photo';
import { NAME_MISSING, SAVED } from './church-fields';
import { featuresOff, featureSwitches, sentFeatures } from './features';
import { accountOf, withDescendants, withParents } from './hierarchy';
import { addMinistry, managedService, mayManage, peopleCount } from './own-services';
import { ChurchService, churchServices } from './records';

type Service = Readonly<ChurchService>;

const { Permissions } = Constants.Security;

/** The list of a user's church services shows no more levels than these. */
const MOST_LEVELS = 4;

const TOO_DEEP: Text = { en: "This ministry can't have ministries of its own.", ar: 'لا يمكن إضافة خدمات تابعة لهذه الخدمة.' };

const sentMinistry = is.record({
  ...photoFields,
  MinistryId: is.id,
  MinistryName: is.text(),
  ParentMinistryId: is.id,
  IsPrivateService: is.flag,
  ChurchServiceFeatures: sentFeatures,
} satisfies is.FieldsOf<MinistryDto, 'ServiceType' | 'AccountId'>);

type SentMinistry = is.Output<typeof sentMinistry>;

/** The tree of a user's church services, and the ministry editor. */
export const ministryMethods: Controller = {
  GetAllUserChurchServices: get(signedIn, (call): UserChurchServices => {
    const own = servicesOf(call.store, call.user);
    const tops = own.filter((service) => !own.some(({ Id }) => Id === service.ParentId));
    return { ChurchServicesInfo: tops.map((top) => nodeOf(call, top, own)) };
  }),

  GetNewMinistryViewModel: get(administrator, (call) => editorOf(call, undefined)),
  EditMinistry: get(signedIn, (call) => editorOf(call, managedService(call, call.number('ministryId')))),

  AddUpdateMinistry: post(signedIn, (call) => {
    const sent = call.read(sentMinistry);
    if (!sent.MinistryName) throw new Refusal(NAME_MISSING);
    if (sent.MinistryId) update(call, sent);
    else add(call, sent);
    return new Success(true, { message: SAVED });
  }),
};

function nodeOf(call: Call, service: Service, own: Service[]): UserChurchServiceDto {
  return {
    ChurchServiceId: String(service.Id),
    ChurchServiceName: service.Name,
    MembersCount: peopleCount(call.store, service.Id),
    PhotoPath: service.PhotoPath,
    IsDefault: service.Id === call.user.ChurchServiceId,
    IsPrivate: service.IsPrivateService,
    ServiceType: service.ServiceType,
    CurrentUserCanEdit: mayManage(call, service),
    CurrentUserCanDelete: service.ParentId !== null && mayManage(call, service, Permissions.Delete),
    ChildrenChurchServices: own.filter((one) => one.ParentId === service.Id).map((child) => nodeOf(call, child, own)),
  };
}

function editorOf(call: Call, ministry: Service | undefined): MinistryViewModel {
  const account = accountOf(call.store, ministry ?? call.churchService);
  const parent = call.store.get(churchServices, ministry?.ParentId);
  return {
    Model: {
      MinistryId: ministry?.Id ?? 0,
      MinistryName: ministry?.Name ?? '',
      ParentMinistryId: parent?.Id ?? null,
      AccountId: account.Id,
      IsPrivateService: ministry?.IsPrivateService ?? false,
      PhotoFile: null,
      PhotoPath: ministry?.PhotoPath || null,
      ChurchServiceFeatures: featureSwitches(call, ministry?.FeaturesOff ?? [], ministry ? parent : account),
      ServiceType: ministry?.ServiceType ?? ServiceType.Ministry,
    },
    AvailableParentChurchServices: ministry ? [] : parentsOnOffer(call, account),
    DisplayVisibilityOption: !!parent && allowsHidden(parent),
    ParentMinistryName: parent?.Name ?? '',
    IsParentDiocese: parent?.ServiceType === ServiceType.Diocese,
  };
}

function parentsOnOffer(call: Call, account: Service): ParentChurchService[] {
  const offered = withDescendants(call.store, account).filter((one) => mayManage(call, one) && hasRoomBelow(call, one));
  return offered.map((service) => ({
    Key: service.Id,
    Value: service.Name,
    Description: offered.find(({ Id }) => Id === service.ParentId)?.Name ?? '',
    IsDiocese: service.ServiceType === ServiceType.Diocese,
    DisplayVisibilityOption: allowsHidden(service),
  }));
}

/** What lies below a hidden ministry is hidden with it. */
function allowsHidden(parent: Service): boolean {
  return parent.ServiceType !== ServiceType.Ministry;
}

function hasRoomBelow({ store }: Call, parent: Service): boolean {
  return withParents(store, parent).length < MOST_LEVELS;
}

function add(call: Call, sent: SentMinistry): void {
  const parent = managedService(call, sent.ParentMinistryId);
  if (!hasRoomBelow(call, parent)) throw new Refusal(TOO_DEEP);
  const isHidden = sent.IsPrivateService && allowsHidden(parent);
  addMinistry(call, parent, {
    Name: sent.MinistryName,
    PhotoPath: photoPath(call, sent, ''),
    IsPrivateService: isHidden,
    FeaturesOff: isHidden ? featuresOff(sent.ChurchServiceFeatures, []) : [],
  });
}

/** Its place and its visibility stay as they were chosen. */
function update(call: Call, sent: SentMinistry): void {
  const stored = managedService(call, sent.MinistryId);
  call.store.save(churchServices, {
    ...stored,
    Name: sent.MinistryName,
    PhotoPath: photoPath(call, sent, stored.PhotoPath),
    FeaturesOff: stored.IsPrivateService ? featuresOff(sent.ChurchServiceFeatures, stored.FeaturesOff) : stored.FeaturesOff,
  });
}
