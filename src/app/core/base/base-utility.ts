import { deviceForm } from './device-form';

/** What kind of window a utility or a screen works for; templates ask their component. */
export class BaseUtility {
  isMobile(): boolean {
    return deviceForm.isMobile();
  }

  isIpadPortrait(): boolean {
    return deviceForm.isIpadPortrait();
  }
}
