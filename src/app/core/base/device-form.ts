import { environment } from '../settings/environment';

/** Below this width a window counts as a phone. */
const PHONE_BELOW = 769;

const agent = () => navigator.userAgent;
const isIpad = () => /iPad/.test(agent()) || (/Macintosh/.test(agent()) && navigator.maxTouchPoints > 1);
const isUpright = () => window.innerHeight >= window.innerWidth;

/** What kind of device the program runs on. */
export const deviceForm = {
  isMobile: () => window.innerWidth < PHONE_BELOW,
  isIpadPortrait: () => isIpad() && isUpright(),
  isAndroidBrowser: () => !environment.isNative && /Android/i.test(agent()),
  isIosBrowser: () => !environment.isNative && (/iPhone|iPod/.test(agent()) || isIpad()),
  isMobileOriPadPortraitBrowser: () => !environment.isNative && (deviceForm.isMobile() || deviceForm.isIpadPortrait()),
};
