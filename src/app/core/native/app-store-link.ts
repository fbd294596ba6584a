import { deviceForm } from '../base/device-form';
import type { AppStoreLinks } from '../state/application-settings';

/** Stands in the place of a store that doesn't have the church's app. */
const NO_LINK = 'NoLink';

export const isStorePage = (link: string | undefined): link is string => !!link && !link.includes(NO_LINK);

/** The page of the church's app in the store of the phone that this browser runs on. */
export function appStoreLink(links: AppStoreLinks | null): string | undefined {
  const link = deviceForm.isAndroidBrowser()
    ? links?.AndroidStoreLink
    : deviceForm.isIosBrowser()
      ? links?.IosStoreLink
      : undefined;
  return isStorePage(link) ? link : undefined;
}
