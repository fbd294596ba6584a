import { appInjector } from '@app/core/base/app-injector';
import { Globals } from '@app/core/state/globals';

/** The present church service's id as the records of users have it. Not every service counts its churches. */
export function currentServiceId(): number {
  const id = appInjector.get(Globals).currentUserSettingsVm?.Menu.ChurchServiceId ?? 0;
  return isNaN(Number(id)) ? (id as unknown as number) : Number(id);
}
