import { InjectionToken, Type } from '@angular/core';

/** Dialogs that belong to a feature and open from anywhere. */
export interface FeatureDialogs {
  /** Writes a message to the people given as its data. */
  sms: () => Promise<Type<unknown>>;
  /** Shares the address of an event. */
  eventLink: () => Promise<Type<unknown>>;
}

/** Where these dialogs lie; each is loaded when it first opens. */
export const FEATURE_DIALOGS = new InjectionToken<FeatureDialogs>('FEATURE_DIALOGS');
