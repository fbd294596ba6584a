import { inject, Injectable } from '@angular/core';
import { DialogUtilityService, FULL_WIDTH_ON_PHONES } from '@app/shared/dialogs/dialog-utility.service';

/** Opens the help centre: articles, news, the tour and how to reach the support. */
@Injectable({ providedIn: 'root' })
export class HelpModalService {
  private readonly dialogs = inject(DialogUtilityService);

  async openDialog(): Promise<void> {
    const { PnHelpModalComponent } = await import('./pn-help-modal.component');
    this.dialogs.openDialogInsideZone(PnHelpModalComponent, null, 'md', FULL_WIDTH_ON_PHONES);
  }
}
