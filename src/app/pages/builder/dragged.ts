import type { BuilderControl, BuilderSection, ControlList, PaletteItem } from './builder-records';

/** What a drag carries, and where it came from. */
export type Dragged =
  | { kind: 'item'; item: PaletteItem }
  | { kind: 'control'; control: BuilderControl; from: ControlList }
  | { kind: 'section'; section: BuilderSection; from: BuilderSection[] };
