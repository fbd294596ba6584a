export { CardsViewerComponent } from './cards/cards-viewer.component';
export { DonationComponent } from './donation/donation.component';
