import { ChangeDetectionStrategy, Component, inject, NgZone, TemplateRef, ViewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WINDOW } from '@app/core/settings/window';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { SafePipe } from '@app/shared/pipes';
import { HelpManager } from './help.manager';
import { HelpItem } from './help.service';

/** What the pop-up shows: the server's item or a text of the program. */
interface HelpModel {
  helpItemVm?: HelpItem;
  helpItemDescriptionKey?: string;
}

/** The page globals through which help icons, also those in the server's views, open their explanation. */
export interface HelpGlobals {
  loadHelpModal: (element: Element) => void;
  loadHelpModalByCode: (code: string, lang?: string | null) => void;
  loadHelpModalByKey: (key: string) => void;
}

/** Explains a single thing in a small pop-up. */
@Component({
  selector: 'pn-help',
  imports: [ConfirmTemplateComponent, SafePipe, TranslatePipe],
  templateUrl: './help.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class HelpComponent {
  model: HelpModel = {};
  private readonly dialogs = inject(DialogService);
  private readonly zone = inject(NgZone);
  private readonly manager = new HelpManager(this);
  @ViewChild('popUp') private readonly popUp!: TemplateRef<unknown>;

  constructor() {
    const globals: HelpGlobals = {
      loadHelpModal: (element) => this.manager.getHelpMessage(element.getAttribute('data-internalid') ?? ''),
      loadHelpModalByCode: (code, lang) => this.manager.getHelpMessage(code, lang),
      loadHelpModalByKey: (helpItemDescriptionKey) => this.open({ helpItemDescriptionKey }),
    };
    Object.assign(inject(WINDOW), globals);
  }

  open(model: HelpModel): void {
    this.model = model;
    this.openHelpDialog();
  }

  /** Page globals are called from outside the framework as well. */
  openHelpDialog(): void {
    this.zone.run(() => this.dialogs.openConfirmMsg({ dialogTemplate: this.popUp, parentComponent: this, size: 'md' }));
  }

  /** The open pop-up puts its own closing here. */
  closeConfirmDialog(): void {}
}
