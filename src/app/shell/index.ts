export { HelpModalService } from './help/help-modal.service';
