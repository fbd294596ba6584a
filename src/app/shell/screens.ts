export { PnMenuComponent } from './menu/pn-menu.component';
