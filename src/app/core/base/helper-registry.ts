import type { LocationUtility } from '../navigation/location.utility';
import type { LocalStorageWrapper } from '../storage/storage-wrapper';
import type { ControlsUtility } from '../utilities/controls.utility';
import type { DateUtility } from '../utilities/date.utility';
import type { NotificationsUtility } from '../utilities/notifications.utility';
import type { NumberUtility } from '../utilities/number.utility';
import type { ObjectDetect } from '../utilities/object-detect';
import type { SpellingUtility } from '../utilities/spelling.utility';
import type { StringUtility } from '../utilities/string.utility';
import type { UrlUtility } from '../utilities/url.utility';
import type { WidgetControlsUtility } from '../utilities/widget-controls.utility';

/** The helper objects that every class reaches through its base, by the member's name. */
export interface HelperSet {
  url: UrlUtility;
  notifications: NotificationsUtility;
  dateUtility: DateUtility;
  objectDetect: ObjectDetect;
  location: LocationUtility;
  localStorage: LocalStorageWrapper;
  spellingUtility: SpellingUtility;
  stringUtility: StringUtility;
  widgetControls: WidgetControlsUtility;
  controls: ControlsUtility;
  numberUtility: NumberUtility;
}

type Makers = { [Name in keyof HelperSet]: () => HelperSet[Name] };

let makers: Makers | undefined;
const made: Partial<HelperSet> = {};

/**
 * The helpers derive from the same bases that offer them, so the bases know them by name only
 * and this registry is filled once, by `install-helpers.ts`.
 */
export function registerHelpers(all: Makers): void {
  makers = all;
  for (const name of Object.keys(made) as (keyof HelperSet)[]) delete made[name];
}

export function helper<Name extends keyof HelperSet>(name: Name): HelperSet[Name] {
  if (!makers) throw new Error('The helpers are not installed: import core/base/install-helpers first.');
  return (made[name] ??= makers[name]()) as HelperSet[Name];
}

export const HELPER_NAMES: readonly (keyof HelperSet)[] = [
  'url',
  'notifications',
  'dateUtility',
  'objectDetect',
  'location',
  'localStorage',
  'spellingUtility',
  'stringUtility',
  'widgetControls',
  'controls',
  'numberUtility',
];
