import { settings } from '../settings/settings';

/** The product's own apps; an app of another name is one church's branded app. */
export const VerezezoPackageName = settings.packageNames;
export const VerezezoStoreURL = settings.storeLinks;

/** Address prefixes that an app's package name completes. */
export const Stores = settings.storeLookups;

export const PhoneNumber = settings.support.phoneNumbers;
export const Communication = { getEmail: settings.support.email } as const;

/** The product's own pages elsewhere on the web. */
export const Links = settings.links;
