import { AuthService } from '@app/core/auth/auth.service';
import { appInjector } from '@app/core/base/app-injector';
import { Globals } from '@app/core/state/globals';

/** Members and visitors have controllers of their own; a user may change sides between two calls. */
export function readerArea(): 'Member' | 'Core' {
  return appInjector.get(Globals).memberAccess || !appInjector.get(AuthService).isLoggedIn ? 'Member' : 'Core';
}
