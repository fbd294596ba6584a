export { PublicLayoutStyleService } from './layout/public-layout-style.service';
