import { deviceForm } from '../base/device-form';
import type { AppStoreLinks } from '../state/application-settings';

/** Stands in the place of a store that doesn't have the church's app. */
const NO_LINK = 'NoLink';

/** The page of the church's app in the store of this phone. */
export function appStoreLink(links: AppStoreLinks | null): string | undefined {
  const link = deviceForm.isAndroidBrowser() ? links?.AndroidStoreLink : deviceForm.isIosBrowser() ? links?.IosStoreLink : undefined;
  return link?.includes(NO_LINK) ? undefined : link || undefined;
}
