export { HelpModalService } from './help/help-modal.service';
export { PnMenuComponent } from './menu/pn-menu.component';
