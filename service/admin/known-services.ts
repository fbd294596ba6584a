import { accessTo } from '../account/access';
import type { Call } from '../framework/call';
import { Store } from '../framework/store';
import { groups } from '../people/records';
import { withParents } from './hierarchy';
import { ChurchService, churchServices } from './records';

type Service = Readonly<ChurchService>;

/** What lies below a hidden ministry is hidden with it. */
export function isHidden(store: Store, service: Service): boolean {
  return withParents(store, service).some(({ IsPrivateService }) => IsPrivateService);
}

/** Whether the caller may be told of the church service: of a hidden ministry only who has a role there. */
export function isKnown({ store, identity: { user } }: Pick<Call, 'store' | 'identity'>, service: Service): boolean {
  return !isHidden(store, service) || (!!user && accessTo(store, user, service, false) !== undefined);
}

/** Under whose name and picture the church service's pages stand: for whoever isn't to know it, that is the church above. */
export function nameGiver(call: Pick<Call, 'store' | 'identity'>, service: Service): Service {
  return withParents(call.store, service).find((place) => isKnown(call, place)) ?? service;
}

/** The church services with these ids, without those of which the caller isn't to know. Whatever names one asks here. */
export function knownServices(call: Call, ids: readonly (number | null)[]): Service[] {
  return ids.flatMap((id) => call.store.get(churchServices, id) ?? []).filter((service) => isKnown(call, service));
}

export function knownName(call: Call, id: number | null): string {
  return knownServices(call, [id])[0]?.Name ?? '';
}

/** The ids of the groups of which the caller may be told. */
export function knownGroups(call: Call): Set<number> {
  const known = call.store.all(groups).filter(({ ChurchServiceId }) => knownServices(call, [ChurchServiceId]).length > 0);
  return new Set(known.map(({ Id }) => Id));
}
