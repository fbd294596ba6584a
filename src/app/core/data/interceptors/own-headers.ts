import { Headers } from '../../constants/addresses';
import { appVersions } from '../../settings/app-versions';

interface Asker {
  language: string | null;
  isMemberView: boolean;
  isManagerView: boolean;
  referrer: string;
  /** The service worker keeps the texts; every other request it leaves to the network. */
  isForTexts: boolean;
}

/** What a request to the own server tells of who asks. */
export function ownHeaders(asker: Asker): Record<string, string> {
  const { language, isMemberView, isManagerView, referrer, isForTexts } = asker;
  return {
    'x-pn-lang': language ?? '',
    [Headers.userMemberAccess]: String(isMemberView),
    'x-pn-app-version': appVersions.app,
    'x-pn-referer': referrer,
    [Headers.userManagerAccess]: String(isManagerView),
    ...(!isForTexts && { 'ngsw-bypass': 'true' }),
  };
}
