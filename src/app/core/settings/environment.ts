import { environmentOf } from './environment-record';

/** The browser's production build. Other builds replace this file. */
export const environment = environmentOf({ production: true, isNative: false });

export { appVersions } from './app-versions';
