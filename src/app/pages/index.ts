export { createSection } from './builder/builder.manager';
export { BuilderService } from './builder/builder.service';
export type { BuilderControl, BuilderSection, ControlList, PaletteItem } from './builder/builder-records';
export { bindEditComponents, staticControls } from './builder/builder-tokens';
export { staticFieldControls } from './builder/field-palette';
