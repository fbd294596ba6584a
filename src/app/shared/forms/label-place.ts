import { InjectionToken } from '@angular/core';

/** A label above its field leaves the field's own place to what is typed; with `auto` it stands there until then. */
export const LABEL_PLACE = new InjectionToken<'always' | 'auto'>('LABEL_PLACE', { providedIn: 'root', factory: () => 'always' });
