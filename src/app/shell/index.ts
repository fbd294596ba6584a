export { DownloadAppService } from './download-app/download-app.service';
export { HelpModalService } from './help/help-modal.service';
export { PnMenuComponent } from './menu/pn-menu.component';
