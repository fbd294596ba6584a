import { EnvironmentProviders, Injector, Provider } from '@angular/core';

/** What the phone app adds to the program. */
export interface NativeShell {
  providers: (Provider | EnvironmentProviders)[];
  /** Calls `showFirstScreen` when the program may show itself. */
  start(injector: Injector, showFirstScreen: () => void): Promise<void>;
}

/** A browser needs nothing. The phone build puts `native-shell.phone.ts` in the place of this file. */
export const nativeShell: NativeShell = {
  providers: [],
  start: async (_injector, showFirstScreen) => showFirstScreen(),
};
