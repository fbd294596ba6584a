/*
 * Gives subclasses one set of shared helper objects and small value and device checks as members.
 * The methods pass their work on to `values` and `deviceForm`; the helper objects come from the
 * registry through accessors that the loop below the class puts on the prototype. Instances
 * therefore hold no helpers of their own unless one is assigned.
 */
import { deviceForm } from './device-form';
import { helper, HELPER_NAMES, HelperSet } from './helper-registry';
import { createGuid, forEach, isExistsAndInitialized, isNotNullOrEmpty, objectDeepCopy } from './values';

/** The one set of helper members behind all base classes. */
export abstract class CommonHelpers {
  /**
   * `declare` gives these members a type but no field. A real field could be set to undefined on
   * the instance and hide the accessor of the prototype.
   */
  declare readonly url: HelperSet['url'];
  declare readonly notifications: HelperSet['notifications'];
  declare readonly dateUtility: HelperSet['dateUtility'];
  declare readonly objectDetect: HelperSet['objectDetect'];
  declare readonly location: HelperSet['location'];
  declare readonly localStorage: HelperSet['localStorage'];
  declare readonly spellingUtility: HelperSet['spellingUtility'];
  declare readonly stringUtility: HelperSet['stringUtility'];
  declare readonly widgetControls: HelperSet['widgetControls'];
  declare readonly controls: HelperSet['controls'];
  declare readonly numberUtility: HelperSet['numberUtility'];

  isExistsAndInitialized<T>(value: T): value is NonNullable<T> {
    return isExistsAndInitialized(value);
  }

  isNotNullOrEmpty(text: string | null | undefined): text is string {
    return isNotNullOrEmpty(text);
  }

  isNullOrEmpty(text: string | null | undefined): boolean {
    return !isNotNullOrEmpty(text);
  }

  objectDeepCopy<T>(value: T): T {
    return objectDeepCopy(value);
  }

  forEach<T>(list: readonly T[] | null | undefined, action: (item: T, index: number) => unknown): void {
    forEach(list, action);
  }

  createGuid(): string {
    return createGuid();
  }

  isMobile(): boolean {
    return deviceForm.isMobile();
  }

  isIpadPortrait(): boolean {
    return deviceForm.isIpadPortrait();
  }

  isAndroidBrowser(): boolean {
    return deviceForm.isAndroidBrowser();
  }

  isIosBrowser(): boolean {
    return deviceForm.isIosBrowser();
  }

  isMobileOriPadPortraitBrowser(): boolean {
    return deviceForm.isMobileOriPadPortraitBrowser();
  }
}

for (const name of HELPER_NAMES) {
  Object.defineProperty(CommonHelpers.prototype, name, {
    configurable: true,
    // Looks the helper up at each read, so classes can be defined before `registerHelpers` has
    // run. A read before that throws.
    get: () => helper(name),
    // A subclass may keep a member of its own under the same name.
    set(this: object, value: unknown) {
      // Writing `this[name] = value` here would call this setter again without end. The new
      // property hides the accessor on this one object; others keep the shared helper.
      Object.defineProperty(this, name, { configurable: true, writable: true, enumerable: true, value });
    },
  });
}
