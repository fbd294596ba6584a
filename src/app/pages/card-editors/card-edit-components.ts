import type { EditComponents } from '../builder/builder-tokens';
import { CardEditComponent } from './card-edit.component';
import { CARD_FORMS } from './card-forms';

/** A builder of cards provides it as `bindEditComponents`. */
export const cardEditComponents: EditComponents = Object.fromEntries(
  Object.keys(CARD_FORMS).map((type) => [type, CardEditComponent]),
);
