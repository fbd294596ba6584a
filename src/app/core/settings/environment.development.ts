import { environmentOf } from './environment-record';

/** The build for daily work and for the browser tests. */
export const environment = environmentOf({ production: false, isNative: false });

export { appVersions } from './app-versions';
