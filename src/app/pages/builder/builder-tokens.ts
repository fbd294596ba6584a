import { InjectionToken, Type } from '@angular/core';
import type { Observable } from 'rxjs';
import type { EditControlBase } from '../editors/edit-control-base';
import type { BuilderControl, PaletteItem } from './builder-records';
import { staticFieldControls } from './field-palette';

/** The palette. The builder works on copies of its items. */
export const staticControls = new InjectionToken<readonly PaletteItem[]>('staticControls', {
  providedIn: 'root',
  factory: () => staticFieldControls,
});

export type EditComponents = Partial<Record<number, Type<EditControlBase>>>;

/** The editor of each kind of control, for a screen that places other things than fields. */
export const bindEditComponents = new InjectionToken<EditComponents>('bindEditComponents');

/** What editors and previews may ask of the builder around them. */
export interface SurroundingBuilder {
  /** The id of each control that the host has just stored. */
  readonly afterSaveControl: Observable<number>;
  addTemporarySection(id: number, title: string, controls?: BuilderControl[]): void;
}

export const SURROUNDING_BUILDER = new InjectionToken<SurroundingBuilder>('SURROUNDING_BUILDER');
