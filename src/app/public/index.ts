export { PublicLayoutStyleService } from './layout/public-layout-style.service';
export { provideGuestCards } from './guest/guest.effects';
