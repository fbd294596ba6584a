import { inject } from '@angular/core';
import { BaseViewManager } from '@app/core/base/base-manager';
import type { HelpComponent } from './help.component';
import { HelpService } from './help.service';

/** Fetches what the help pop-up shows. */
export class HelpManager extends BaseViewManager<HelpComponent> {
  private readonly service = inject(HelpService);

  /** Without an item the server's own message says why, and nothing opens. */
  getHelpMessage(code: string, lang?: string | null): void {
    this.service
      .getHelpMessage(code, lang)
      .subscribe(({ ResultData: helpItemVm }) => helpItemVm && this.view.open({ helpItemVm }));
  }
}
