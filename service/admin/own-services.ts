import { Constants } from '@app/core/constants/constants';
import { ServiceType } from '@app/core/enums/enums';
import { accessTo, mayDo } from '../account/access';
import { assignRole } from '../account/new-user';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { people } from '../people/records';
import { ChurchService, churchServices } from './records';

const { Constructs, Permissions } = Constants.Security;

const NOT_FOUND: Text = { en: 'This church was not found.', ar: 'لم يتم العثور على هذه الكنيسة.' };

/** What counts is the user's role in that church service, not the one where they work just now. */
export function mayManage(
  { store, user }: Call,
  service: Readonly<ChurchService>,
  permission: string = Permissions.Edit,
): boolean {
  const access = accessTo(store, user, service, false);
  return access !== undefined && mayDo(access.role, Constructs.Account, permission);
}

/** A church service that the user administers; any other is refused like one that doesn't exist. */
export function managedService(call: Call, id: string | number, permission?: string): Readonly<ChurchService> {
  const service = call.store.get(churchServices, Number(id));
  if (!service || !mayManage(call, service, permission)) throw new Refusal(NOT_FOUND);
  return service;
}

/** A new church or ministry starts with the settings of the one above it. */
export function addBelow(
  store: Store,
  { Id, ...parent }: Readonly<ChurchService>,
  values: Pick<ChurchService, 'Name' | 'ServiceType'> & Partial<ChurchService>,
): ChurchService {
  const own = { ParentId: Id, TenantName: '', PhotoPath: '', IsPrivateService: false, FeaturesOff: [], IsElectionEnabled: true };
  return store.add(churchServices, { ...parent, ...own, ...values });
}

/** The creator's role doesn't reach into a hidden ministry, and may not reach below its own church service at all. */
export function addMinistry(
  { store, user }: Call,
  parent: Readonly<ChurchService>,
  values: Pick<ChurchService, 'Name'> & Partial<ChurchService>,
): ChurchService {
  const ministry = addBelow(store, parent, { ...values, ServiceType: ServiceType.Ministry });
  if (!accessTo(store, user, ministry, false)) assignRole(store, user, ministry, accessTo(store, user, parent, false)!.role);
  return ministry;
}

export function peopleCount(store: Store, serviceId: number): number {
  const current = store
    .all(people)
    .filter((one) => !one.IsDeleted && !one.IsContact && !one.IsArchived && !one.IsPendingApproval);
  return current.filter((person) => person.ChurchServiceIds.includes(serviceId)).length;
}
