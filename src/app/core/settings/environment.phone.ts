import { environmentOf } from './environment-record';

/** The build that the phone shell carries. */
export const environment = environmentOf({ production: true, isNative: true });

export { appVersions } from './app-versions';
