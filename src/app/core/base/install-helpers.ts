/*
 * Fills the helper registry as a side effect of being imported, and puts a small `BaseUtility`
 * object on the global scope for widget handlers. Both lead to the same helper instances, which
 * the registry makes on first use and then keeps.
 */
import { LocationUtility } from '../navigation/location.utility';
import { LocalStorageWrapper } from '../storage/storage-wrapper';
import { ControlsUtility } from '../utilities/controls.utility';
import { DateUtility } from '../utilities/date.utility';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { NumberUtility } from '../utilities/number.utility';
import { ObjectDetect } from '../utilities/object-detect';
import { SpellingUtility } from '../utilities/spelling.utility';
import { StringUtility } from '../utilities/string.utility';
import { UrlUtility } from '../utilities/url.utility';
import { WidgetControlsUtility } from '../utilities/widget-controls.utility';
import { deviceForm } from './device-form';
import { helper, registerHelpers } from './helper-registry';

// Passes functions, not finished objects: a helper's constructor runs only when the helper is
// first read, after the registry is filled.
registerHelpers({
  url: () => new UrlUtility(),
  notifications: () => new NotificationsUtility(),
  dateUtility: () => new DateUtility(),
  objectDetect: () => new ObjectDetect(),
  location: () => new LocationUtility(),
  localStorage: () => new LocalStorageWrapper(),
  spellingUtility: () => new SpellingUtility(),
  stringUtility: () => new StringUtility(),
  widgetControls: () => new WidgetControlsUtility(),
  controls: () => new ControlsUtility(),
  numberUtility: () => new NumberUtility(),
});

/** Handlers of widgets run with the widget as their instance and reach the helpers through the page. */
(globalThis as { BaseUtility?: unknown }).BaseUtility = {
  isMobile: deviceForm.isMobile,
  // A getter, so that the helper is made when a handler asks for it and not while this module
  // loads.
  get widgetControls() {
    return helper('widgetControls');
  },
};
