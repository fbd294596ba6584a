import { InjectionToken, Type } from '@angular/core';
import { ControlType } from '@app/core/enums/enums';
import type { FieldControlBase } from './field-control-base';

/** A control whose code loads when the first field needs it. */
export interface LazyControl {
  load(): Promise<Type<FieldControlBase>>;
}

/** The control of each field type. */
export type BindingComponents = Partial<Record<number, Type<FieldControlBase> | LazyControl>>;

export const fieldBindingComponents: BindingComponents = {};

/** In a search every choice field takes several choices, and numbers and dates a range. */
export const searchBindingComponents: BindingComponents = {};

/** A screen that shows other things than fields, such as page cards, provides their registry in its place. */
export const bindingComponents = new InjectionToken<BindingComponents>('bindingComponents', {
  providedIn: 'root',
  factory: () => fieldBindingComponents,
});
