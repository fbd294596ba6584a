import { Injectable } from '@angular/core';
import type { BuilderControl, BuilderSection, ControlList, PaletteItem } from './builder-records';

/**
 * The hooks through which a screen adapts `pn-builder` to its own records and rules. Here each one is neutral;
 * a screen provides a subclass in this one's place.
 */
@Injectable({ providedIn: 'root' })
export class BuilderService {
  /** Turns the input `fields` into sections, which the builder then edits in place. */
  fieldsBuilderMap(fields: unknown[]): BuilderSection[] {
    return fields as BuilderSection[];
  }

  /** Turns the sections back into the host's records, without changing them. */
  controlValueMap(sections: ControlList[]): unknown[] {
    return sections;
  }

  /** Turns the input `additionalControls` into the palette's second tab. */
  additionalControlsMap(_records: unknown[]): PaletteItem[] {
    return [];
  }

  /**
   * Gets a deep copy of the palette item and gives the new control its identity and defaults. The page card is the one
   * whose content the control is placed in.
   */
  mapDroppingControl(item: PaletteItem, _pageCard?: BuilderControl): BuilderControl {
    return { ...item };
  }

  /** After the layout was built anew: may disable palette items and copy their settings onto placed controls. */
  afterBinding?(palette: PaletteItem[], controls: BuilderControl[]): void;

  /** Adjusts a copy before it is placed. */
  duplicateControl(_copy: BuilderControl): void {}

  /** True: the builder removes the control. False: the hook has marked it `isDeleted`, and it stays unseen. */
  deleteControl(_control: BuilderControl): boolean {
    return true;
  }

  /** After an edit was saved, before the output `save`. */
  saveControl?(control: BuilderControl): void;

  /** Whether a placed control uses up a one-use item. */
  isControlsAreTheSame(_control: BuilderControl, _item: PaletteItem): boolean {
    return false;
  }

  isAllowAddControlCondition(): boolean {
    return false;
  }
}
