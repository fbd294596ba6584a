import { Injector, ProviderToken } from '@angular/core';

let injector: Injector | undefined;

/**
 * The running application's injector, for what is made with `new` and therefore can't inject.
 * The start-up fills it before anything else runs.
 */
export const appInjector = {
  use(value: Injector | undefined): void {
    injector = value;
  },
  get<T>(token: ProviderToken<T>): T {
    if (!injector) throw new Error('The application has not started yet.');
    return injector.get(token);
  },
  /** For callers that must work without it, such as early page scripts. */
  find<T>(token: ProviderToken<T>): T | null {
    return injector?.get(token, null) ?? null;
  },
};
