import { ServiceType } from '@app/core/enums/enums';
import { Store } from '../framework/store';
import { ChurchService, churchServices } from './records';

type Service = Readonly<ChurchService>;

/** The church service and those above it, up to the account. */
export function withParents(store: Store, service: Service): Service[] {
  const chain = [service];
  for (let above: Service | undefined = service; above?.ParentId;) {
    const parentId: number = above.ParentId;
    above = store.get(churchServices, parentId);
    if (above) chain.push(above);
  }
  return chain;
}

export function accountOf(store: Store, service: Service): Service {
  return withParents(store, service).at(-1)!;
}

/** False once the church service is deleted or its account cancelled: its public links and its timed work end with it. */
export function isInService(store: Store, serviceId: number): boolean {
  const service = store.get(churchServices, serviceId);
  return !!service && !accountOf(store, service).CancelledOn;
}

/** The church service and those above it that its people belong to as well: a ministry's people are its church's people. */
export function placesOf(store: Store, service: Service): Service[] {
  const chain = withParents(store, service);
  const church = chain.findIndex((place) => place.ServiceType !== ServiceType.Ministry);
  return chain.slice(0, church + 1);
}

export function childrenOf(store: Store, serviceId: number): Service[] {
  return store.all(churchServices).filter((one) => one.ParentId === serviceId);
}

/** The church service and all below it. */
export function withDescendants(store: Store, service: Service): Service[] {
  return [service, ...childrenOf(store, service.Id).flatMap((child) => withDescendants(store, child))];
}
