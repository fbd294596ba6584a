export { BuilderComponent } from './builder/builder.component';
export { cardEditComponents } from './card-editors/card-edit-components';
export { cardBindingComponents } from './cards/card-binding-components';
export { CardsViewerComponent } from './cards/cards-viewer.component';
export { DonationComponent } from './donation/donation.component';
