export { createSection } from './builder/builder.manager';
export { BuilderService } from './builder/builder.service';
export type { BuilderControl, BuilderSection, ControlList, PaletteItem } from './builder/builder-records';
export { bindEditComponents, staticControls } from './builder/builder-tokens';
export { staticFieldControls } from './builder/field-palette';
export { CardAudience, CardType, CardVisibility } from './cards/card-enums';
export { staticCardControls } from './cards/card-palette';
export type * from './cards/card-records';
export type { CardControl, CardValue } from './cards/card-value';
export { DashboardBuilderService } from './cards/dashboard-builder.service';
export {
  cardControlsOf,
  editedCardsOf,
  getCardVisibilityIcon,
  mapControlToPageCard,
  socialLinksOf,
} from './cards/page-card-mapper';
export { webAddress } from './cards/card-addresses';
