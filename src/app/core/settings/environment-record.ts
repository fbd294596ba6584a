import { settings } from './settings';

export interface Environment {
  readonly production: boolean;
  readonly isNative: boolean;
  /** The API base address, ending with "/". */
  readonly serverUrl: string;
  /** Put before every local script or style path that the script loader adds to the page. */
  readonly rootFilesPath: string;
}

/** The page script that knows which API address belongs to a page origin. */
interface ServerConfig {
  url(origin?: string): string;
}

export function environmentOf(build: { production: boolean; isNative: boolean }): Environment {
  return {
    ...build,
    rootFilesPath: '',
    get serverUrl() {
      const serverConfig = (globalThis as { serverConfig?: ServerConfig }).serverConfig;
      return build.isNative || !serverConfig ? settings.hosts.productionApi : serverConfig.url();
    },
  };
}
